import type { CartLine } from '../order/cartLine';
import { useCart } from './cartStore';

let found: { order: readonly CartLine[]; parts: ReadonlyMap<string, CartLine[]> } | undefined;

/** Looked up once for each change of the cart: every line asks. */
function partsByPackage(order: readonly CartLine[]): ReadonlyMap<string, CartLine[]> {
  if (found?.order === order) return found.parts;
  const parts = new Map<string, CartLine[]>();
  for (const line of order) {
    const parent = line.parentServerLineId ?? line.parentLocalId;
    if (parent) parts.set(parent, [...(parts.get(parent) ?? []), line]);
  }
  found = { order, parts };
  return parts;
}

function partsIn(order: readonly CartLine[], id: string, localId = ''): readonly CartLine[] {
  const parts = partsByPackage(order);
  return parts.get(id) ?? parts.get(localId) ?? [];
}

export const partsOfPackage = (order: readonly CartLine[], lineId: string): readonly CartLine[] =>
  partsIn(order, lineId, order.find(({ id }) => id === lineId)?.localId);

/** What is in a package, as one text for each part; empty for everything else. */
export const usePartNames = ({ id, localId }: Pick<CartLine, 'id' | 'localId'>): string =>
  useCart(({ order }) => partsIn(order, id, localId).map(partName).join('\n'));

/** Each piece has a number of its own, also one in a package. */
export const useIsNumbered = ({ id, localId, serialNos = [] }: CartLine): boolean =>
  useCart(
    ({ order }) =>
      serialNos.length > 0 || partsIn(order, id, localId).some((part) => (part.serialNos?.length ?? 0) > 0),
  );

const partName = ({ name, modifiers = [] }: CartLine) =>
  modifiers.length > 0 ? `${name} (${modifiers.join(', ')})` : name;
