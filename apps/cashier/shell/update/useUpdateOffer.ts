import { useT } from '../../i18n/I18nProvider';
import { useUpdateChipPress, useUpdateReady } from './applyUpdate';
import { APP_VERSION } from './appVersion';
import { openStorePage, useUpdateAvailable } from './updateAvailable';

/** A newer program, and the way to it: at once where it is on the device, else through the store. */
export function useUpdateOffer(): { desc: string; onPress: () => void } | null {
  const t = useT();
  const version = useUpdateAvailable();
  const isHere = useUpdateReady();
  const apply = useUpdateChipPress();
  if (isHere) return { desc: t('updateNotice.readyDesc'), onPress: () => void apply() };
  if (!version || !openStorePage) return null;
  return { desc: t('updateNotice.rowDesc', { version, current: APP_VERSION }), onPress: openStorePage };
}
