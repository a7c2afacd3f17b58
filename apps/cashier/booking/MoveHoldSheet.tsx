/*
 * Asks for how many whole hours a unit is kept for a reservation and hands the answer to its
 * caller in minutes. The choice is local state that starts at the desk's default and leaves the
 * sheet only when the main button is pressed. The promise of onConfirm runs through useAttempt,
 * whose busy flag disables the chips and the back button. Nothing here closes the sheet after a
 * success: that is up to the caller.
 */
import type { Reservation } from '@meradin/wire/booking/reservations';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../api/http/serverClock';
import { outletUtcOffsetMin } from '../api/outlet/outlets';
import { useLocale, useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { SelectChip } from '../kit/controls/SelectChip';
import { FormPart } from '../kit/form/FormPart';
import { useAttempt } from '../kit/load/useAttempt';
import { ButtonSheet } from '../kit/modal/ButtonSheet';
import { Text } from '../kit/text/Text';
import { bookingTimeLabel } from '../tables/states/bookingTimeLabel';
import { DEFAULT_HOLD_MIN } from './desk';

/**
 * Hours on the chips, but minutes in the state: chip 2 chooses 2 * 60 = 120. A chip is marked only
 * on an exact match, so DEFAULT_HOLD_MIN has to be one of 60, 120, 180 or 240 for one to be marked
 * at the start.
 */
const HOURS = [1, 2, 3, 4];

/** A unit that is rented by the hour is kept for a certain time only: for how long? */
export function MoveHoldSheet(props: {
  reservation: Reservation;
  code: string;
  onBack: () => void;
  onConfirm: (minutes: number) => Promise<unknown>;
}) {
  const t = useT();
  const locale = useLocale();
  const { reservation, code, onBack } = props;
  const { contact_name: name, reserved_for, outlet_id } = reservation;
  const [minutes, choose] = useState(DEFAULT_HOLD_MIN);
  const { busy, attempt } = useAttempt();
  // The outlet's own UTC offset goes along, so the label doesn't depend on the time zone of the
  // device.
  const time = bookingTimeLabel(reserved_for, clockNow(), locale, outletUtcOffsetMin(outlet_id));
  return (
    <ButtonSheet
      title={t('reservasi.moveHoldTitle', { code })}
      width={440}
      busy={busy}
      onClose={onBack}
      beside={
        <GhostButton disabled={busy} onPress={onBack}>
          {t('common.back')}
        </GhostButton>
      }
      label={t('reservasi.moveHoldConfirm', { code })}
      onPress={() => void attempt(() => props.onConfirm(minutes))}
    >
      <Text style={styles.about}>{t('reservasi.moveHoldBody', { name, code, time })}</Text>
      <FormPart label={t('reservasi.holdLabel')}>
        <View style={styles.hours}>
          {HOURS.map((n) => (
            <SelectChip
              key={n}
              label={t('reservasi.holdHours', { n })}
              selected={minutes === n * 60}
              disabled={busy}
              onPress={() => choose(n * 60)}
              style={styles.share}
            />
          ))}
        </View>
      </FormPart>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  about: { paddingBottom: 16, fontSize: 15, lineHeight: 22 },
  hours: { flexDirection: 'row', gap: 8 },
  share: { flex: 1 },
});
