/*
 * Fills in StillPlaySheet for a payment that would stop units where others still play. The main
 * button goes on with it; if a unit was pressed, the second button hands that session to stopLater
 * instead. Without one, the sheet falls back to its own button for playing on.
 */
import type { RentalSession } from '../../api/rental/rentalBoard';
import { useT } from '../../i18n/I18nProvider';
import { unitCodeOf } from '../session/unitCode';
import { stopLater } from '../unit/stopLater';
import { useUnitDesk } from '../unit/useUnitDesk';
import { StillPlaySheet } from './StillPlaySheet';

/** Whoever pays may leave while others on the same bill play on. */
export function OthersPlaySheet(props: {
  units: string;
  pressed: RentalSession | undefined;
  goOn: () => void;
  onClose: () => void;
}) {
  const { pressed } = props;
  const t = useT();
  const desk = useUnitDesk(unitCodeOf);
  return (
    <StillPlaySheet
      testID="stop-others"
      title={t('rental.shift.playingTpl', { units: props.units })}
      subtitle={t('rental.unit.othersPlay')}
      action={t('rental.unit.stopPay')}
      {...(pressed && {
        second: {
          label: t('rental.later.unitTpl', { code: unitCodeOf(pressed.table_id) }),
          // The sheet calls onClose before this, so it needn't close anything itself.
          onPress: () => stopLater(desk, pressed),
        },
      })}
      goOn={props.goOn}
      onClose={props.onClose}
    />
  );
}
