import { getPairing, subscribePairing } from '../api/device/pairing';
import { setKurangiAnimasiSource } from '../kit/motion/reduceMotion';
import { allOf } from '../platform/allOf';
import { readMejaPrefs, subscribeMejaPrefs } from './mejaPrefs';

/** Lets the outlet that this till works for still its animations. Once, before the first screen. */
export function wireKurangiAnimasi(): void {
  setKurangiAnimasiSource({
    read() {
      const pairing = getPairing();
      return pairing !== null && readMejaPrefs(pairing.outletId).reduceMotion;
    },
    subscribe(listener) {
      const ends = [subscribeMejaPrefs(listener), subscribePairing(listener)];
      return allOf(ends);
    },
  });
}
