import { initials } from '../kit/text/initials';

export const outletBadgeText = (outlet: { name: string; code?: string }) =>
  initials(outlet.name) || outlet.code || '—';

/** Gates must not decide by a list that is on its way. */
export const shouldWaitForOutlets = (status: string) => status === 'loading';
