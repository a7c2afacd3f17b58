/*
 * Keeps two small facts on the device: whether the phone introduction was seen, and which kind of
 * business was last used. Everything passes through read and write, which turn a failing store
 * into null or into nothing done, so callers need no catch.
 */
import { asVertical, type Vertical } from '@meradin/domain/outlet/vertical';
import { useEffect } from 'react';
import { secureStore } from '../../platform/storage/secureStore';

const SEEN_KEY = 'meradin.cashier.phone.onboardingSeen.v1';
/** The kind of business that was last used on this device. */
export const DEVICE_VERTICAL_KEY = 'meradin.cashier.device.lastVertical.v1';

/** A store that fails tells nothing, and is told nothing. */
const read = (key: string) => secureStore.get(key).catch(() => null);
const write = (key: string, value: string) => secureStore.set(key, value).catch(() => undefined);

export const isPhoneOnboardingSeen = async (): Promise<boolean> => (await read(SEEN_KEY)) === '1';
/**
 * Resolves even when nothing could be stored; the phone then still counts as not seen.
 */
export const markPhoneOnboardingSeen = (): Promise<void> => write(SEEN_KEY, '1');

export const readDeviceVertical = async (): Promise<Vertical | null> =>
  asVertical(await read(DEVICE_VERTICAL_KEY)) ?? null;

export async function rememberDeviceVertical(text: string | null | undefined): Promise<void> {
  // Text that is no known kind leaves the earlier value in place.
  const vertical = asVertical(text);
  if (vertical) await write(DEVICE_VERTICAL_KEY, vertical);
}

export function useRememberDeviceVertical(vertical: Vertical | null | undefined): void {
  useEffect(() => {
    if (vertical) void rememberDeviceVertical(vertical);
  }, [vertical]);
}
