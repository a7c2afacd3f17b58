/** How many of a choice's options a guest takes with a package. */
export interface PickRule {
  minPick: number;
  maxPick: number;
}

const NAME_LENGTH = 80;

/** `missing` names the texts that say what is wrong. */
export function validateSlot({ name, minPick, maxPick }: PickRule & { name: string }) {
  const length = name.trim().length;
  const missing = [
    length === 0 && 'bundles.missing.name',
    length > NAME_LENGTH && 'bundles.missing.nameTooLong',
    !(Number.isFinite(minPick) && minPick >= 0) && 'bundles.missing.minPick',
    !(Number.isFinite(maxPick) && maxPick >= Math.max(1, minPick || 0)) && 'bundles.missing.maxPick',
  ].filter((key) => key !== false);
  return { valid: missing.length === 0, missing };
}

/** Things that are sold together. Older ones are called "paket", as sessions that are paid ahead are now. */
export const isBundle = ({ kind, paket }: { kind: string; paket?: unknown }): boolean =>
  kind === 'bundle' || (kind === 'paket' && !paket);

/** What comes with a package has a price for one piece, and is no package itself. */
export const canBeOption = ({ kind }: { kind: string }): boolean =>
  ['menu_item', 'good', 'service'].includes(kind);
