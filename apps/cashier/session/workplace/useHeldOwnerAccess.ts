import type { Workplace } from '@meradin/wire/session/me';
import { useEffect, useState } from 'react';
import { fetchWorkplaces } from './workplaces';

/** The businesses that the account may enter; null when they can't be asked for. */
export type HeldOwnerAccess = 'loading' | readonly Workplace[] | null;

/** Asked only while there is work of other businesses to explain. */
export function useHeldOwnerAccess(active: boolean): HeldOwnerAccess {
  const [access, setAccess] = useState<HeldOwnerAccess>('loading');
  useEffect(() => {
    if (!active) return;
    let isGone = false;
    const tell = (workplaces: readonly Workplace[] | null) => !isGone && setAccess(workplaces);
    fetchWorkplaces().then(tell, () => tell(null));
    return () => {
      isGone = true;
    };
  }, [active]);
  return access;
}
