import { useT } from '../../i18n/I18nProvider';
import { StillPlaySheet } from './StillPlaySheet';

/** Whoever pays may leave while others on the same bill play on. */
export function OthersPlaySheet(props: { units: string; goOn: () => void; onClose: () => void }) {
  const t = useT();
  return (
    <StillPlaySheet
      testID="stop-others"
      title={t('rental.shift.playingTpl', { units: props.units })}
      subtitle={t('rental.unit.othersPlay')}
      action={t('rental.unit.stopPay')}
      goOn={props.goOn}
      onClose={props.onClose}
    />
  );
}
