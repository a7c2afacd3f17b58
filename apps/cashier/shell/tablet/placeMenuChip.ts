import { CTRL, GAP } from './barMetrics';
import type { BarParts } from './barWidths';
import { type BarFit, barTotal, fitBar } from './fitBar';

export type ChipForm = 'full' | 'short' | 'icon' | 'none';

export interface MenuChipSpec {
  /** It leads to table mode, which guests wait for: it then comes before all else. */
  offersMeja: boolean;
  w: number;
  shortW?: number;
}
export type UpdateChipWidths = Record<'full' | 'short' | 'icon', number>;

interface Placed {
  form: ChipForm;
  fit: BarFit;
}

/** Rather a short chip than no name: the person at the till has to see whose sales these are. */
export function fitUpdateChip(
  width: number,
  parts: BarParts,
  update: UpdateChipWidths,
  fit = fitBar(width, parts),
): Placed {
  if (width <= 0) return { form: 'full', fit };
  for (const tried of [
    fit,
    { ...fit, syncCompact: true },
    { ...fit, syncCompact: true, userCompact: true },
    // Upright tablets: the arrow beside the face goes.
    { ...fit, syncCompact: true, userCompact: true, userBare: true },
  ]) {
    for (const form of ['full', 'short', 'icon'] as const) {
      if (menuChipFits(width, parts, tried, update[form])) return { form, fit: tried };
    }
  }
  return { form: 'none', fit };
}

export const menuChipFits = (room: number, parts: BarParts, fit: BarFit, chip: number) =>
  barTotal(parts, fit) + chip + GAP <= room;

export const chipLadder = (w: number, shortW?: number): { form: 'full' | 'short'; width: number }[] => [
  { form: 'full', width: w },
  ...(shortW === undefined ? [] : [{ form: 'short' as const, width: shortW }]),
];

export const emptyCustomerToIcon = (parts: BarParts, fit: BarFit): BarFit | undefined =>
  parts.customerEmpty && !fit.customerIconOnly ? { ...fit, customerIconOnly: true } : undefined;

/** The longest form that fits, if need be beside a shorter customer chip. */
function climb(room: number, parts: BarParts, fit: BarFit, chip: MenuChipSpec): Placed | undefined {
  for (const { form, width } of chipLadder(chip.w, chip.shortW)) {
    for (const tried of [fit, emptyCustomerToIcon(parts, fit)]) {
      if (tried && menuChipFits(room, parts, tried, width)) return { form, fit: tried };
    }
  }
  return undefined;
}

export function fitWithMenuChip(width: number, parts: BarParts, chip: MenuChipSpec): Placed {
  if (width <= 0) return { form: 'none', fit: fitBar(width, parts) };
  return (
    climb(width, parts, fitBar(width, parts, true), chip) ?? {
      form: 'icon',
      fit: fitBar(width - CTRL - GAP, parts, true),
    }
  );
}

/** Decides before drawing what the bar shows in which form, so that nothing wraps or is cut. */
export function placeMenuChip(
  width: number,
  parts: BarParts,
  menu?: MenuChipSpec,
  update?: UpdateChipWidths,
): { menu: ChipForm; update: ChipForm; fit: BarFit } {
  if (menu?.offersMeja) {
    let placed = fitWithMenuChip(width, parts, menu);
    if (placed.form === 'icon' && !menuChipFits(width, parts, placed.fit, CTRL)) {
      placed = { form: 'none', fit: fitBar(width, parts) };
    }
    const taken = { full: menu.w, short: menu.shortW ?? menu.w, icon: CTRL, none: -GAP }[placed.form];
    if (!update) return { menu: placed.form, update: 'none', fit: placed.fit };
    const beside = fitUpdateChip(width <= 0 ? width : width - taken - GAP, parts, update, placed.fit);
    return { menu: placed.form, update: beside.form, fit: beside.fit };
  }

  const first: Placed = update
    ? fitUpdateChip(width, parts, update)
    : { form: 'none', fit: fitBar(width, parts) };
  const taken = update && first.form !== 'none' ? update[first.form] + GAP : 0;
  const second = menu && width > 0 ? climb(width - taken, parts, first.fit, menu) : undefined;
  return { menu: second?.form ?? 'none', update: first.form, fit: second?.fit ?? first.fit };
}
