Dear Sir or Madam,

Please find our invoice attached. Thank you for your order.

Kind regards
