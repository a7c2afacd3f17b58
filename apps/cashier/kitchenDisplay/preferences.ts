import { stationKey } from '@meradin/domain/kitchen/station';
import { deleteSync, getStringSync, setStringSync } from '../api/storage/fastStorage';
import { createStore, type Store, useStore } from '../platform/createStore';

/** A choice that this tablet keeps, whatever the server says. */
interface Preference<Value extends string> {
  use: () => Value;
  get: () => Value;
  set: (value: Value) => void;
  forget: () => void;
}

function preference<Value extends string>(
  key: string,
  first: Value,
  isValue: (text: string) => text is Value,
): Preference<Value> {
  // Read late: a browser's storage isn't open yet when modules load.
  let store: Store<Value> | null = null;
  const opened = () => {
    const text = store ? null : getStringSync(key);
    store ??= createStore(text !== null && isValue(text) ? text : first, 'device');
    return store;
  };
  return {
    use: () => useStore(opened()),
    get: () => opened().get(),
    set(value) {
      opened().set(value);
      setStringSync(key, value);
    },
    forget() {
      opened().set(first);
      deleteSync(key);
    },
  };
}

const oneOf =
  <Value extends string>(...values: Value[]) =>
  (text: string): text is Value =>
    (values as string[]).includes(text);

export type Density = 'auto' | 'normal' | 'compact';

export const cuesPref = preference('meradin.kitchen.vibrate.v1', '1', oneOf('1', '0'));
export const densityPref = preference<Density>(
  'meradin.kitchen.density.v1',
  'auto',
  oneOf('auto', 'normal', 'compact'),
);
export const allDayPref = preference('meradin.kitchen.rekap-open.v1', '0', oneOf('1', '0'));
/** Cancelled lines that somebody has seen, so that a restart doesn't show them again. */
export const seenCancelsPref = preference(
  'meradin.kitchen.seen-cancels.v1',
  '',
  (text): text is string => true,
);
/** The station whose dishes are shown; empty for all. */
export const stationPref = preference('meradin.kitchen.station.v1', '', (text): text is string => true);

/** How far the outlet's clocks are ahead of UTC, for a start without the server. */
export const utcOffsetPref = preference('meradin.kitchen.utcOffset.v1', '', (text): text is string => true);

/** Whether this tablet prints the kitchen's tickets; empty until somebody has said so. */
export const printOwnerPref = preference('meradin.kitchen.printer-owner.v1', '', oneOf('', '1', '0'));

const printStations = preference('meradin.kitchen.printStations.v1', '', (text): text is string => true);

function readStations(text: string): readonly string[] | null {
  try {
    const stored = JSON.parse(text || 'null');
    const isChoice =
      Array.isArray(stored) && stored.length > 0 && stored.every((each) => typeof each === 'string');
    return isChoice ? stored : null;
  } catch {
    return null;
  }
}

/** The main kitchen always is. */
export const isStationKnown = (station: string, known: readonly string[]): boolean =>
  station === '' || known.some((each) => stationKey(each) === stationKey(station));

/** The stations whose tickets come out here, "" for the main kitchen; null for all. */
export const printStationsPref = {
  use: () => readStations(printStations.use()),
  get: () => readStations(printStations.get()),
  /** From all of them, the choice becomes this one; without any, it is all again. What is not `known` any more goes. */
  toggle(station: string | null, known: readonly string[]) {
    const now = (printStationsPref.get() ?? []).filter((each) => isStationKnown(each, known));
    const next =
      station === null
        ? []
        : now.includes(station)
          ? now.filter((each) => each !== station)
          : [...now, station];
    if (next.length > 0) printStations.set(JSON.stringify(next));
    else printStations.forget();
  },
  /** Those that somebody has renamed since. */
  follow(nameOf: (station: string) => string | undefined) {
    const now = printStationsPref.get();
    if (now?.some(nameOf)) printStations.set(JSON.stringify(now.map((each) => nameOf(each) ?? each)));
  },
  forget: printStations.forget,
};
