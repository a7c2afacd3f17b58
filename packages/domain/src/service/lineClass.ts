/** What a line of a service business is: it decides who earns on it, and whether equal ones join. */
export const LINE_CLASSES = ['service', 'goods', 'biaya_lain', 'paket', 'member'] as const;
export type LineClass = (typeof LINE_CLASSES)[number];

export interface ClassedItem {
  kind: string;
  revenue_class?: string | null | undefined;
  /** Missing where the item says it itself. */
  revenue_class_resolved?: string | undefined;
  /** "none": nobody performs it. */
  staff_mode?: string | null | undefined;
}

interface TypedLine {
  open_revenue_class?: 'goods' | 'service' | undefined;
  kursus?: { line: string } | null | undefined;
}

/** Of what no catalog has. Nobody's work is a fee for being late. */
export const typedLineClass = ({ open_revenue_class, kursus }: TypedLine): LineClass =>
  kursus?.line === 'late_fee' ? 'biaya_lain' : (open_revenue_class ?? 'service');

export function lineClassOf(item: ClassedItem): LineClass {
  if (item.kind === 'paket' || item.kind === 'member') return item.kind;
  if (item.staff_mode === 'none') return 'biaya_lain';
  const revenue = item.revenue_class ?? item.revenue_class_resolved;
  const isWork = revenue ? revenue === 'service' : item.kind === 'service';
  return isWork ? 'service' : 'goods';
}
