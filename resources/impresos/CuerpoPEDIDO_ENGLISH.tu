Dear Sir or Madam,

Please find our order attached. We look forward to your delivery.

Kind regards
