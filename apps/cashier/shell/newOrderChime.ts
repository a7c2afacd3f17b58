import { useSyncExternalStore } from 'react';
import { Platform } from 'react-native';
import { guestToastsHeld } from '../kit/modal/guestScreenHolds';
import { hold } from '../kit/modal/hold';
import { createChannel } from '../platform/createChannel';
import { createStore, useStore } from '../platform/createStore';
import { onceSoundAllowed } from '../platform/media/chimeSound';
import { vibrate } from '../platform/media/vibrate';
import { secureStore } from '../platform/storage/secureStore';

const KEY = 'meradin.cashier.soundEnabled.v1';
/** Milliseconds of waiting and vibrating in turn. */
const TWO_SHORT = [0, 80, 60, 80];

let enabled = true;
const changes = createChannel<boolean>('sound preference');

export const getSoundEnabled = () => enabled;
export const subscribeSoundPreference = changes.subscribe;

function turn(on: boolean) {
  if (on === enabled) return false;
  enabled = on;
  changes.emit(on);
  return true;
}

export function setSoundEnabled(on: boolean) {
  if (turn(on)) secureStore.set(KEY, on ? '1' : '0').catch(() => undefined);
}

export const useSoundEnabled = () => useSyncExternalStore(changes.subscribe, getSoundEnabled);

let started = false;

/** Once at the start. */
export async function bootstrapSoundPreference(): Promise<void> {
  if (started) return;
  started = true;
  onceSoundAllowed(setWebChime);
  const stored = await secureStore.get(KEY).catch(() => null);
  if (stored === '0') turn(false);
}

type Chime = (pattern: readonly number[]) => void;
const webChime = createStore<{ ring: Chime } | null>(null, 'device');
/** Whether it can be heard: a browser waits for the first touch. Elsewhere the device vibrates. */
export const useIsChimeReady = () => useStore(webChime) !== null || Platform.OS !== 'web';

/** What a browser plays; phones and tablets vibrate only. */
export function setWebChime(chime: Chime | null) {
  if (Platform.OS === 'web') webChime.set(chime && { ring: chime });
}

const allowances = createStore(0, 'device');

/** Lets the till be heard while a guest holds the device, until the returned function is called. */
export const allowTillChimeWhileGuest = () => hold(allowances);

interface ChimeOptions {
  /** Also with the sound turned off: the kitchen display has a switch of its own. */
  force?: boolean;
  pattern?: readonly number[];
  evenWhileGuest?: boolean;
}

/** Tells the staff of a new order when they look elsewhere. */
export async function playNewOrderSound({ force, pattern = TWO_SHORT, evenWhileGuest }: ChimeOptions = {}) {
  if (!enabled && !force) return;
  if (guestToastsHeld() && allowances.get() === 0 && !evenWhileGuest) return;
  try {
    vibrate(pattern);
    webChime.get()?.ring(pattern);
  } catch (error) {
    console.warn('chime: it did not sound', error);
  }
}
