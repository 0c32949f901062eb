Please mention the number of this quote in your reply.
