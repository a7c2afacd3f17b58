/**
 * Whether a refusal says that the bill was paid, voided or merged away meanwhile, or that the server has never heard of
 * it: somebody has restored the data of an earlier hour.
 */
export const isOrderNotOpenMessage = (message: string) =>
  /\border_(not_open|already_closed|already_voided)\b|\/v1\/orders\/\S+ 404 .*\[not_found\]/.test(message);
