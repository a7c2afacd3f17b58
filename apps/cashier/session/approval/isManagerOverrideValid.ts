import { hasEnded } from '../../api/http/serverClock';

/** Whether an approval may still be used. */
export const isManagerOverrideValid = (approval: { expiresAt?: string } | null | undefined): boolean =>
  !hasEnded(Date.parse(approval?.expiresAt ?? ''));
