/** Guests order it by themselves: nobody has to put it together, weigh it, find the piece or say what it costs. */
export const isOrderedAlone = (item: {
  kind: string;
  price_basis?: string;
  price_is_minimum?: boolean;
  tracks_serials?: boolean;
}): boolean =>
  ['menu_item', 'good'].includes(item.kind) &&
  item.price_basis !== 'per_kg' &&
  !item.price_is_minimum &&
  !item.tracks_serials;
