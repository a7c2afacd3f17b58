import { type BusinessGroup, businessGroupVertical } from '@meradin/domain/outlet/businessType';
import type { VerticalChangeBlocker, VerticalChangeCheck } from '@meradin/wire/onboarding/verticalChange';

/** What an owner can do instead. */
export type SwitchPath = 'upgrade' | 'items' | 'newOutlet' | 'newBiz' | 'practice';

export const sameVertical = (one: BusinessGroup, other: BusinessGroup): boolean =>
  businessGroupVertical(one) === businessGroupVertical(other);

/** Cafés and places to play are one kind here, and a service shares its business with no other. */
export function blockersFor(
  { blockers }: Pick<VerticalChangeCheck, 'blockers'>,
  current: BusinessGroup,
  target: BusinessGroup,
): VerticalChangeBlocker[] {
  if (sameVertical(current, target)) return [];
  const mixes = [current, target].includes('service');
  return blockers.filter(({ code }) => mixes || code !== 'outlet_vertical_mix_unsupported');
}

/** A shop that hasn't sold yet may add services instead, so that its goods aren't put away. */
export const canKeepGoods = (
  current: BusinessGroup,
  target: BusinessGroup,
  { blockers, archived }: { blockers: readonly VerticalChangeBlocker[]; archived: number },
): boolean => current === 'retail' && target === 'service' && blockers.length === 0 && archived > 0;

export function switchPaths(
  current: BusinessGroup,
  target: BusinessGroup,
  blockers: readonly VerticalChangeBlocker[],
): SwitchPath[] {
  const has = (code: VerticalChangeBlocker['code']) => blockers.some((blocker) => blocker.code === code);
  const hasSales = has('has_transactions');
  const mixes = has('outlet_vertical_mix_unsupported');
  if (!hasSales && !mixes) return [];
  const practice = hasSales ? (['practice'] as const) : [];
  if (hasSales && !mixes && target === 'service') return ['upgrade', ...practice];
  return [
    ...(hasSales && target === 'retail' && current !== 'retail' ? (['items'] as const) : []),
    [current, target].includes('service') ? 'newBiz' : 'newOutlet',
    ...practice,
  ];
}
