import { DEFAULT_STATION, KITCHEN_STATION, type PrinterDevice } from './printerDevice';
import type { StationChange, StationMap } from './registry';

export type PrinterRole = 'receipt' | 'kitchen';
export type RoleTicks = Record<PrinterRole, boolean>;

export type RoleChangeResult =
  | { ok: true; changes: StationChange[] }
  /** Nobody else would do it. */
  | { ok: false; reason: `${PrinterRole}_required` };

export interface ListedPrinter {
  device: PrinterDevice;
  /** The kitchen's own stations that it serves, such as "Bar". */
  stations: string[];
}

const roleStations: readonly string[] = [DEFAULT_STATION, KITCHEN_STATION];

/** Without a printer of their own, kitchen tickets come out with the receipts. */
export const printerOfRole = (pairings: StationMap, role: PrinterRole): PrinterDevice | undefined =>
  (role === 'kitchen' ? pairings[KITCHEN_STATION] : undefined) ?? pairings[DEFAULT_STATION];

export const rolesOf = (pairings: StationMap, { id }: PrinterDevice): RoleTicks => ({
  receipt: printerOfRole(pairings, 'receipt')?.id === id,
  kitchen: printerOfRole(pairings, 'kitchen')?.id === id,
});

/** Those with a role first. */
export function listPrinters(pairings: StationMap, known: readonly PrinterDevice[]): ListedPrinter[] {
  const serving = [...roleStations, ...Object.keys(pairings)].flatMap((station) => pairings[station] ?? []);
  const devices = new Map([...known, ...serving].map((device) => [device.id, device]));
  const ids = new Set([...serving, ...known].map(({ id }) => id));
  return [...ids].map((id) => ({
    device: devices.get(id)!,
    stations: Object.keys(pairings).filter(
      (station) => pairings[station]!.id === id && !roleStations.includes(station),
    ),
  }));
}

/**
 * The first printer does everything; the second relieves it of the kitchen's tickets. Simulated ones were only there to
 * try things out: a real printer takes over from them.
 */
export function defaultRoles(pairings: StationMap, device: PrinterDevice): RoleTicks {
  const now = rolesOf(pairings, device);
  if (now.receipt || now.kitchen) return now;
  const counts = (other: PrinterDevice | undefined) =>
    other?.transport !== 'log' || device.transport === 'log';
  const [receipts, tickets] = (['receipt', 'kitchen'] as const)
    .map((role) => printerOfRole(pairings, role))
    .map((other) => (counts(other) ? other : undefined));
  return { receipt: !receipts, kitchen: !tickets || tickets.id === receipts?.id };
}

/** A ticked role moves here from whoever had it; one that is not goes to another printer, if there is any. */
export function applyRoles(pairings: StationMap, device: PrinterDevice, roles: RoleTicks): RoleChangeResult {
  const unlessThis = (other: PrinterDevice | undefined) => (other?.id === device.id ? undefined : other);
  const receipts = roles.receipt ? device : unlessThis(printerOfRole(pairings, 'receipt'));
  if (!receipts) return { ok: false, reason: 'receipt_required' };
  const tickets = roles.kitchen
    ? device
    : (unlessThis(printerOfRole(pairings, 'kitchen')) ?? unlessThis(receipts));
  if (!tickets) return { ok: false, reason: 'kitchen_required' };
  const wanted: StationChange[] = [
    { station: DEFAULT_STATION, device: receipts },
    { station: KITCHEN_STATION, device: tickets },
  ];
  const changes = wanted.filter(({ station, device: next }) => pairings[station]?.id !== next?.id);
  return { ok: true, changes };
}

export const toggleRole = (pairings: StationMap, device: PrinterDevice, role: PrinterRole) => {
  const now = rolesOf(pairings, device);
  return applyRoles(pairings, device, { ...now, [role]: !now[role] });
};

/** Shops send nothing to a kitchen, so whoever prints receipts there does it all. */
export const ticksToSave = (ticks: RoleTicks, vertical: 'fnb' | 'retail' | 'kitchen'): RoleTicks =>
  vertical === 'retail' ? { receipt: ticks.receipt, kitchen: ticks.receipt } : ticks;

/** What becomes of a role that another printer has. */
export function roleNote(
  pairings: StationMap,
  device: PrinterDevice,
  role: PrinterRole,
  isTicked: boolean,
): { kind: 'moved' | 'already'; name: string } | null {
  const other = printerOfRole(pairings, role);
  if (!other || other.id === device.id) return null;
  return { kind: isTicked ? 'moved' : 'already', name: other.name };
}

export const forgetPrinter = (pairings: StationMap, id: string): StationChange[] =>
  Object.keys(pairings)
    .filter((station) => pairings[station]!.id === id)
    .map((station) => ({ station, device: null }));
