/*
 * Offers one button that shares the address where the platform can, and copies it otherwise. Each
 * way falls back on the next: share, copy, then the bare address on screen.
 */
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { useToast } from '../../kit/toast/useToast';
import { canCopyText, copyText } from '../../platform/media/copyText';
import { canShareText, shareText } from '../../platform/media/shareText';

/** Brings the address of a code to the phone of a waiter, or to whoever has the signs made. */
export function SendCode({ name, url }: { name: string; url: string }) {
  const t = useT();
  const toast = useToast();
  const isShared = canShareText();
  // With neither way available there is no button at all.
  if (!isShared && !canCopyText()) return null;
  // If copying fails, the toast shows the address itself for eight seconds, wrapped so that it can
  // be read in full.
  const copy = () =>
    copyText(url).then(
      () => toast.show(t('qrTables.copied'), { tone: 'success' }),
      () => toast.show(url, { wrap: true, ms: 8000 }),
    );
  // Any rejection of the share ends in a copy.
  const share = () => shareText(`${name}\n${url}`, t('qrTables.printTpl', { name })).catch(copy);
  return (
    <GhostButton
      icon={isShared ? I.Send : I.Copy}
      style={{ flex: 1 }}
      onPress={() => void (isShared ? share() : copy())}
    >
      {t(isShared ? 'qrTables.share' : 'qrTables.copy')}
    </GhostButton>
  );
}
