/*
 * Leaves out this till's own outlet and the archived ones; a till without a pairing has no own
 * outlet to leave out.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useMemo } from 'react';
import { useOutlets, useTillPairing } from '../../api/outlet/useTillOutlet';

/** Where goods can be sent from here. */
export function useOtherOutlets(): readonly Outlet[] {
  const own = useTillPairing()?.outletId;
  const outlets = useOutlets();
  return useMemo(() => outlets.filter(({ id, archived_at }) => id !== own && !archived_at), [outlets, own]);
}
