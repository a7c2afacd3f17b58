/*
 * Gathers ticket lines into blocks, one for each package and one for each run of loose dishes, in
 * the order in which they first appear.
 */
import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import { groupBy } from '../board/groupBy';

type Line = Pick<KitchenTicketRow, 'item_id' | 'parent_order_item_id' | 'parent_bundle_name'>;

export interface LineBlock<L extends Line> {
  /** Its parts stand together below its name; `ordinal` tells two of one name apart. */
  bundle: { name: string; ordinal: number | null } | null;
  lines: L[];
}

export function lineBlocks<L extends Line>(lines: readonly L[]): LineBlock<L>[] {
  const blocks: LineBlock<L>[] = [];
  const byParent = new Map<string, LineBlock<L>>();
  for (const line of lines) {
    const parent = line.parent_order_item_id;
    // A part looks for its package anywhere before it; a loose line looks only at the last block,
    // and joins it unless that is a package.
    const last = parent ? byParent.get(parent) : blocks.at(-1);
    if (last && (parent || !last.bundle)) {
      last.lines.push(line);
      continue;
    }
    const bundle = parent ? { name: line.parent_bundle_name ?? '', ordinal: null } : null;
    const block: LineBlock<L> = { bundle, lines: [line] };
    blocks.push(block);
    if (parent) byParent.set(parent, block);
  }
  // Numbers are given only after all blocks exist, since a single package of a name keeps `null`.
  const named = groupBy([...byParent.values()], ({ bundle }) => bundle!.name);
  for (const same of named.values()) {
    if (same.length > 1) for (const [at, { bundle }] of same.entries()) bundle!.ordinal = at + 1;
  }
  return blocks;
}
