export const VERTICALS = ['fnb', 'retail', 'service'] as const;

/** What an outlet lives from. Places that rent by the hour serve food and drink, too, and count as "fnb". */
export type Vertical = (typeof VERTICALS)[number];

/** Undefined for what an old record or a newer server may say. Choices are then made as for "fnb". */
export const asVertical = (text: string | null | undefined): Vertical | undefined =>
  VERTICALS.find((known) => known === text);

/** Chooses from a table that names all three, so that none is forgotten. */
export const matchVertical = <Choice>(vertical: Vertical, table: Record<Vertical, Choice>): Choice =>
  table[vertical];

const FAMILY = { fnb: 'fnb', retail: 'retail', service: 'retail' } as const;

/** Whose screens an outlet has: services are sold like goods. Undefined for a kind that nobody knows here. */
export const screenVertical = (vertical: Vertical | null | undefined): 'fnb' | 'retail' | undefined =>
  matchVertical(vertical ?? 'fnb', FAMILY);

export const isShopVertical = (vertical: Vertical | null | undefined): boolean =>
  screenVertical(vertical) === 'retail';

/** Shops and services are set up by the same steps. */
export const setupProgressVertical = screenVertical;

/** What a receipt adds to its record in a shop. */
export const retailReceiptVertical = (vertical: Vertical | null | undefined): { vertical?: 'retail' } =>
  vertical === 'retail' ? { vertical } : {};
