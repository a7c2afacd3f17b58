import type { KitchenCategory, KitchenTicketLine, KitchenTicketOrder } from './ticket';

export interface KitchenSection {
  heading: string | null;
  lines: KitchenTicketLine[];
}

interface Bucket {
  category: KitchenCategory | null;
  lines: KitchenTicketLine[];
}

const bundleOf = ({ bundleKey, bundleParentName }: KitchenTicketLine) =>
  bundleKey ?? (bundleParentName && `n:${bundleParentName}`);

/** Groups a ticket's lines by menu category where the outlet wants that. A package stays in one piece. */
export function sectionKitchenLines(
  lines: readonly KitchenTicketLine[],
  order: KitchenTicketOrder | undefined,
  headingForRest: string,
): KitchenSection[] {
  if (order !== 'category' || lines.every(({ category }) => category === undefined))
    return [{ heading: null, lines: [...lines] }];

  const buckets = new Map<string | undefined, Bucket>();
  let bundle: string | undefined;
  let current: Bucket | undefined;
  for (const line of lines) {
    const own = bundleOf(line);
    if (!current || !own || own !== bundle) {
      const category = line.category ?? null;
      current = buckets.get(category?.id) ?? { category, lines: [] };
      buckets.set(category?.id, current);
    }
    bundle = own;
    current.lines.push(line);
  }
  return [...buckets.values()].sort(byMenu).map(({ category, lines }) => ({
    heading: buckets.size > 1 ? (category?.name ?? headingForRest) : null,
    lines,
  }));
}

function byMenu({ category: a }: Bucket, { category: b }: Bucket): number {
  if (!a || !b) return Number(!a) - Number(!b);
  return a.order - b.order || (a.sortName ?? a.name).localeCompare(b.sortName ?? b.name, 'id-ID');
}
