/** Whether a refusal says that the bill was paid, voided or merged away meanwhile. */
export const isOrderNotOpenMessage = (message: string) =>
  /\border_(not_open|already_closed|already_voided)\b/.test(message);
