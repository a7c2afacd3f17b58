import { forgetPrinterLink } from './openPrinter';
import type { PrinterDevice } from './printerDevice';
import { unmarkPrinterTested } from './printerHealth';
import { whenIdle } from './queue';
import {
  applyStationChanges,
  forgetKnownPrinter,
  getAllStationPairings,
  getKnownPrinters,
  rememberPrinter,
} from './registry';
import {
  applyRoles,
  defaultRoles,
  forgetPrinter,
  listPrinters,
  type PrinterRole,
  type RoleChangeResult,
  type RoleTicks,
  toggleRole,
} from './roles';

/** A refusal writes nothing. */
function write(outcome: RoleChangeResult): RoleChangeResult {
  if (outcome.ok) applyStationChanges(outcome.changes);
  return outcome;
}

export const saveRoles = (device: PrinterDevice, roles: RoleTicks): RoleChangeResult =>
  write(applyRoles(getAllStationPairings(), device, roles));

export const toggleRoleNow = (device: PrinterDevice, role: PrinterRole): RoleChangeResult =>
  write(toggleRole(getAllStationPairings(), device, role));

/** Someone has seen its paper. */
export function commitTestedPrinter(device: PrinterDevice): void {
  rememberPrinter(device);
  saveRoles(device, defaultRoles(getAllStationPairings(), device));
}

/** What still waits for it goes to the printers that are left. */
export async function forgetPrinterNow(id: string): Promise<void> {
  const printers = listPrinters(getAllStationPairings(), getKnownPrinters());
  const device = printers.find((printer) => printer.device.id === id)?.device;
  applyStationChanges(forgetPrinter(getAllStationPairings(), id));
  forgetKnownPrinter(id);
  unmarkPrinterTested(id);
  if (!device) return;
  // A slip that is being written must not be cut off.
  await whenIdle();
  await forgetPrinterLink(device);
}
