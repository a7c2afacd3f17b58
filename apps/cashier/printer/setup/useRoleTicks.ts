import { useState } from 'react';
import type { PrinterDevice } from '../printerDevice';
import { saveRoles } from '../printerStore';
import { useStationPairings } from '../registry';
import { type PrinterRole, type RoleTicks, rolesOf, ticksToSave } from '../roles';

/** A kitchen's own display prints no receipts. */
export type SetupVertical = 'fnb' | 'retail' | 'kitchen';

const NONE: RoleTicks = { receipt: false, kitchen: false };

/** The roles that a person ticks for a new printer; until they do, those it got by itself. */
export function useRoleTicks(device: PrinterDevice | undefined, vertical: SetupVertical) {
  const pairings = useStationPairings();
  const [chosen, setChosen] = useState<{ id: string; ticks: RoleTicks } | null>(null);
  const [missing, setMissing] = useState<PrinterRole | null>(null);
  const own = device ? rolesOf(pairings, device) : NONE;
  const ticks = chosen && chosen.id === device?.id ? chosen.ticks : own;
  return {
    ticks,
    missing,
    toggle(role: PrinterRole) {
      setMissing(null);
      if (device) setChosen({ id: device.id, ticks: { ...ticks, [role]: !ticks[role] } });
    },
    /** False when nobody would be left for a role. */
    save(): boolean {
      const outcome = device && saveRoles(device, ticksToSave(ticks, vertical));
      if (!outcome || outcome.ok) return outcome !== undefined;
      setMissing(outcome.reason === 'kitchen_required' ? 'kitchen' : 'receipt');
      return false;
    },
  };
}
