Dear Sir or Madam,

Thank you for your enquiry. We are pleased to offer you:
