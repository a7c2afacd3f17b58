import { openDayAt, openDaysOf } from '@meradin/domain/schedule/openDay';
import { type Roster, rosterOn } from '@meradin/domain/service/roster';
import { shortNamesOf } from '@meradin/domain/service/staffNames';
import type { ServiceStaff } from '@meradin/wire/service/serviceStaff';
import { useEffect, useSyncExternalStore } from 'react';
import { clockNow } from '../../api/http/serverClock';
import { getTillOutlet, useTillOutlet } from '../../api/outlet/useTillOutlet';
import {
  followServiceStaff,
  peekCachedServiceStaff,
  subscribeServiceStaffCache,
} from '../../api/service/serviceStaff';

/** Somebody who serves, with the name that tells them from the others. */
export interface ServicePerson extends ServiceStaff {
  shortName: string;
}

/** Who serves at the till's outlet, and who of them is there today. */
export interface ServiceTeam extends Roster<ServicePerson> {
  /** Everybody, also those who have left. */
  staff: readonly ServicePerson[];
  /** The outlet's day. */
  today: string;
  isKnown: boolean;
}

const NOBODY: readonly ServiceStaff[] = [];
let last: { list: readonly ServiceStaff[] | undefined; today: string; team: ServiceTeam } | null = null;

/** Worked out once for each list and day, however many lines show their people. */
function teamOf(list: readonly ServiceStaff[] | undefined, today: string): ServiceTeam {
  if (last?.list === list && last?.today === today) return last.team;
  const names = shortNamesOf(list ?? NOBODY);
  const staff = (list ?? NOBODY).map((person) => ({ ...person, shortName: names.get(person.id)! }));
  const team = { ...rosterOn(staff, today), staff, today, isKnown: list !== undefined };
  last = { list, today, team };
  return team;
}

export function useServiceStaff(): ServiceTeam {
  const outlet = useTillOutlet();
  const outletId = outlet?.id ?? '';
  useEffect(() => (outletId ? followServiceStaff(outletId) : undefined), [outletId]);
  const list = useSyncExternalStore(subscribeServiceStaffCache, () => peekCachedServiceStaff(outletId));
  return teamOf(list, useSyncExternalStore(everyMinute, todayHere));
}

const todayHere = () => openDayAt(openDaysOf(getTillOutlet()), clockNow());

/** Nobody is drawn anew before the day turns. */
function everyMinute(look: () => void): () => void {
  const timer = setInterval(look, 60_000);
  return () => clearInterval(timer);
}

/** The same at this moment, for what happens outside of a screen. */
export const getServiceTeam = (): ServiceTeam =>
  teamOf(peekCachedServiceStaff(getTillOutlet()?.id ?? ''), todayHere());

/** Names of stored records by the ids of their people; `name` is what the record says. */
export function staffDisplayName(staff: readonly ServicePerson[] = []): (id: string, name: string) => string {
  const names = new Map(staff.map(({ id, shortName }) => [id, shortName]));
  return (id, name) => names.get(id) ?? name;
}
