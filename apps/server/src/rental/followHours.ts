import type { RentalOutletHours } from '@meradin/domain/rental/config';
import { rentalKelasOpenAt } from '@meradin/domain/rental/setup/kelasOpenAt';
import { clockMinutes } from '@meradin/domain/text/clockMinutes';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { RentalConfigOp } from '@meradin/wire/rental/rentalConfig';
import type { Telling } from '../core/call.ts';
import { applyRentalOps } from './changeConfig.ts';
import { rentalConfigOf } from './configStore.ts';

type Opening = Pick<Outlet, 'opens_at' | 'closes_at'>;

/** Games would end at the old closing time. Only where somebody has given the rental hours of its own, it keeps them. */
export function followHours({ db, now, publish }: Telling, before: Outlet, after: Outlet): void {
  const [was, is] = [before, after].map(everyDay);
  if (!was || !is || sayHours(was) === sayHours(is)) return;
  const config = rentalConfigOf(db);
  const outlet = config.outlets.find(({ id }) => id === after.id);
  if (!outlet?.hours_set_at || sayHours(outlet.hours) !== sayHours(was)) return;
  const ops: RentalConfigOp[] = [
    { op: 'outlet_hours.put', data: { outlet_id: after.id, hours: is } },
    ...rentalKelasOpenAt(config, after.id, is).map((data) => ({ op: 'kelas.put' as const, data })),
  ];
  applyRentalOps(db, ops, now);
  publish(null, { kind: 'rental_config_changed' });
}

/** The outlet's hours as the rental keeps them: none where it never closes, and null where nobody has said them. */
export function everyDay({ opens_at, closes_at }: Opening): RentalOutletHours[] | null {
  if (typeof (opens_at ?? closes_at) !== 'string') return null;
  const [open_min, close_min] = [clockMinutes(opens_at), clockMinutes(closes_at)];
  if (open_min === null || close_min === null || open_min === close_min) return [];
  return [1, 2, 3, 4, 5, 6, 7].map((weekday) => ({ weekday, open_min, close_min, closed: false }));
}

const sayHours = (hours: readonly RentalOutletHours[]): string =>
  hours
    .map(({ weekday, open_min, close_min, closed }) => [weekday, closed || [open_min, close_min]].join())
    .sort()
    .join(';');
