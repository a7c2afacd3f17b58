import { clockNow } from '../api/http/serverClock';
import type { Shift } from '../api/shift/shifts';
import { useLocale, useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { GateCard } from './GateCard';
import { formatBusinessDate, staleRunningHours } from './shiftAge';

/** Somebody forgot to close yesterday's shift: today's sales would be counted with it. */
export function StaleShiftPrompt(props: { shift: Shift; onContinue: () => void; onClose: () => void }) {
  const { shift } = props;
  const t = useT();
  const locale = useLocale();
  const day = formatBusinessDate(shift.opened_at, locale);
  const hours = staleRunningHours(shift.opened_at, clockNow()) ?? 1;
  return (
    <GateCard
      testID="stale-shift"
      title={t('shiftGate.stale.title')}
      lead={t('shiftGate.stale.bodyTpl', { day, hours })}
      foot={
        <>
          <PrimaryCta label={t('shiftGate.stale.close')} onPress={props.onClose} />
          <GhostButton onPress={props.onContinue}>{t('shiftGate.stale.continue')}</GhostButton>
        </>
      }
    />
  );
}
