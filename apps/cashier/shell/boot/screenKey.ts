import { useEffect } from 'react';
import type { AppStateStatus } from 'react-native';

/** Names the screen that shows, for heartbeats and error reports. */
let current: string | null = null;

export const screenKey = (area: string, detail?: string) =>
  (detail ? `${area}_${detail}` : area)
    .toLowerCase()
    .replace(/[^a-z0-9_]+/g, '_')
    .slice(0, 64);

export function setScreen(key: string): void {
  if (/^[a-z0-9_]{1,64}$/.test(key)) current = key;
}

export const getScreen = () => current;

export function useScreenKey(key: string): void {
  useEffect(() => {
    if (key) setScreen(key);
  }, [key]);
}

export const shouldBeatOnAppState = (state: AppStateStatus) => state === 'active' || state === 'background';
