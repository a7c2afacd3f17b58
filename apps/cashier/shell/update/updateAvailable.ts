import { isBelowMinimumVersion } from '@meradin/domain/device/versions';
import { Linking } from 'react-native';
import { createStore, useStore } from '../../platform/createStore';

/** The version that the server recommends, while this one is older. */
const available = createStore<string | null>(null, 'device');

export const getUpdateAvailable = available.get;
export const subscribeUpdateAvailable = available.subscribe;
export const useUpdateAvailable = () => useStore(available);

export const noteRecommendedVersion = (current: string, recommended: string) =>
  available.set(isBelowMinimumVersion(current, recommended) ? recommended.trim() : null);

/** Where the Android program is published; empty where whoever runs the server hands it out. */
export const PLAY_STORE_URL = process.env.EXPO_PUBLIC_STORE_PAGE_URL ?? '';

export const openStorePage = PLAY_STORE_URL
  ? () => void Linking.openURL(PLAY_STORE_URL).catch(() => undefined)
  : undefined;
