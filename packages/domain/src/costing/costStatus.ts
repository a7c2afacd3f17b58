import { RecipeCostError } from './recipeCostError.ts';

const COST_STATUSES = ['costed', 'estimated', 'partial', 'uncosted', 'none'] as const;

/**
 * How far the cost of a line is known: "estimated" holds costs of untracked ingredients, "partial" misses
 * some costs, "uncosted" all of them, and a line of status "none" isn't costed at all.
 */
export type CostStatus = (typeof COST_STATUSES)[number];

export interface CostedPart {
  unit_cost_micros: number;
  /** True for a cost that is known to be 0. */
  cost_known: boolean;
  tracked: boolean;
}

export interface CostLineFacts {
  /** "" or "item" for a plain line. */
  line_kind: string;
  is_open: boolean;
  consigned: boolean;
  has_bundle_children: boolean;
  components_skipped: boolean;
  item_kind: string;
  has_recipe: boolean;
}

export function lineCogsStatus(parts: readonly CostedPart[], line: CostLineFacts): CostStatus {
  const isPlain = line.line_kind === '' || line.line_kind === 'item';
  if (!isPlain || line.is_open || line.consigned || line.has_bundle_children) return 'none';
  if (line.components_skipped) return 'partial';
  const known = parts.filter((part) => part.unit_cost_micros > 0 || part.cost_known);
  if (known.length === 0) {
    if (line.item_kind === 'service' && !line.has_recipe) return 'none';
    return parts.length === 0 && line.has_recipe ? 'costed' : 'uncosted';
  }
  if (known.length < parts.length) return 'partial';
  return parts.every((part) => part.tracked) ? 'costed' : 'estimated';
}

export function combineCogsStatus(statuses: readonly CostStatus[]): CostStatus {
  if (statuses.some((status) => !COST_STATUSES.includes(status))) {
    throw new RecipeCostError('recipe_status_invalid');
  }
  const found = new Set(statuses);
  found.delete('none');
  if (found.size === 0) return 'none';
  if (found.size === 1 && found.has('uncosted')) return 'uncosted';
  if (found.has('uncosted') || found.has('partial')) return 'partial';
  return found.has('estimated') ? 'estimated' : 'costed';
}
