import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { fmtIDR } from '../../kit/format/money';
import { ModalSheet } from '../../kit/modal/ModalSheet';

/** A full card of whoever fetches their things: it pays for the dearest of them, or waits for another day. */
export function StampAsk({ worth, onAnswer }: { worth: number; onAnswer: (isUsed: boolean) => void }) {
  const t = useT();
  return (
    <ModalSheet
      open
      title={t('stamp.chipReady')}
      subtitle={t('stamp.paysTpl', { amount: fmtIDR(worth) })}
      onClose={() => onAnswer(false)}
      footer={
        <>
          <GhostButton onPress={() => onAnswer(false)}>{t('paketSesi.payNormally')}</GhostButton>
          <PrimaryCta label={t('paketSesi.use')} onPress={() => onAnswer(true)} style={{ flex: 1 }} />
        </>
      }
    />
  );
}
