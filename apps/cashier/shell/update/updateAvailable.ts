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

export const PLAY_STORE_URL =
  process.env.EXPO_PUBLIC_STORE_PAGE_URL ??
  'https://play.google.com/store/apps/details?id=id.meradin.cashier';

export const openStorePage = () => void Linking.openURL(PLAY_STORE_URL).catch(() => undefined);
