[cliente]
Price valid for 30 days.
Delivery, from the approval of the proof: 
[produccion]
Proof to: 
Packing: 
Delivery address: 
