import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { moduleState } from '@meradin/domain/outlet/moduleState';
import type { OutletModuleKey } from '@meradin/wire/outlet/outletModules';
import type { Outlet, Vertical } from '@meradin/wire/outlet/outlets';
import { useMemo } from 'react';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useRights, useRightsWithPin } from '../session/permissions/useCan';

/** Of a view or of a panel of the settings: who has it. Of several rights or features, any one will do. */
interface Offer {
  needs?: CapabilityKey | readonly CapabilityKey[];
  orWithPin?: true;
  verticals?: readonly Vertical[];
  module?: OutletModuleKey | readonly OutletModuleKey[];
  shown?: (outlet: Outlet) => boolean;
}

const any = <T extends string>(wanted: T | readonly T[] | undefined, has: (one: T) => boolean) =>
  wanted === undefined || (typeof wanted === 'string' ? has(wanted) : wanted.some(has));

/** Whether this outlet has it, for whoever works the till. */
export function useIsOffered(): (offer: Offer) => boolean {
  const can = useRights();
  const canWithPin = useRightsWithPin();
  const outlet = useTillOutlet();
  return useMemo(
    () =>
      ({ needs, orWithPin, verticals, module, shown }) =>
        any(needs, orWithPin ? canWithPin : can) &&
        // Until the outlet is known, the till is a café's.
        (verticals?.includes(outlet?.vertical ?? 'fnb') ?? true) &&
        any(module, (key) => moduleState(outlet, key) === 'on') &&
        (!shown || (outlet !== undefined && shown(outlet))),
    [can, canWithPin, outlet],
  );
}
