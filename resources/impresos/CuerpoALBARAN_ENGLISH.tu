Dear Sir or Madam,

Please find our delivery note attached. Thank you for your order.

Kind regards
