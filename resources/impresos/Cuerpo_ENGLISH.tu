Dear Sir or Madam,

Thank you for your enquiry. Please find our offer attached.

Kind regards
