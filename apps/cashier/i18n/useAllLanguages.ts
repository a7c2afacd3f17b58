import { useEffect } from 'react';
import { Platform } from 'react-native';
import { useOnlineStatus } from '../api/online/onlineStatus';
import { LANG_ORDER } from './lang';
import { ensureLangLoaded } from './translate';

/** The first screens have the connection to themselves. */
const START_LASTS_MS = 10_000;

/** A browser fetches each language by itself: brought here in time, it can be chosen without a connection. */
export function useAllLanguages() {
  const online = useOnlineStatus() === 'online';
  useEffect(() => {
    if (Platform.OS !== 'web' || !online) return;
    const fetching = setTimeout(() => {
      for (const lang of LANG_ORDER) ensureLangLoaded(lang).catch(() => undefined);
    }, START_LASTS_MS);
    return () => clearTimeout(fetching);
  }, [online]);
}
