import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtIDR } from '../../kit/format/money';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';

/** A full card of whoever fetches their things: it pays for the dearest of them, or waits for another day. */
export function StampAsk({ worth, onAnswer }: { worth: number; onAnswer: (isUsed: boolean) => void }) {
  const t = useT();
  return (
    <ButtonSheet
      title={t('stamp.chipReady')}
      subtitle={t('stamp.paysTpl', { amount: fmtIDR(worth) })}
      onClose={() => onAnswer(false)}
      beside={<GhostButton onPress={() => onAnswer(false)}>{t('paketSesi.payNormally')}</GhostButton>}
      label={t('paketSesi.use')}
      onPress={() => onAnswer(true)}
    />
  );
}
