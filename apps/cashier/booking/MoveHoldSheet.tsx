import type { Reservation } from '@meradin/wire/booking/reservations';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../api/http/serverClock';
import { outletUtcOffsetMin } from '../api/outlet/outlets';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { SelectChip } from '../kit/controls/SelectChip';
import { FormPart } from '../kit/form/FormPart';
import { useAttempt } from '../kit/load/useAttempt';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { Text } from '../kit/text/Text';
import { bookingTimeLabel } from '../tables/states/bookingTimeLabel';
import { DEFAULT_HOLD_MIN } from './desk';

const HOURS = [1, 2, 3, 4];

/** A unit that is rented by the hour is kept for a certain time only: for how long? */
export function MoveHoldSheet(props: {
  reservation: Reservation;
  code: string;
  onBack: () => void;
  onConfirm: (minutes: number) => Promise<unknown>;
}) {
  const t = useT();
  const locale = langToLocale(useCurrentLang());
  const { reservation, code, onBack } = props;
  const { contact_name: name, reserved_for, outlet_id } = reservation;
  const [minutes, choose] = useState(DEFAULT_HOLD_MIN);
  const { busy, attempt } = useAttempt();
  const time = bookingTimeLabel(reserved_for, clockNow(), locale, outletUtcOffsetMin(outlet_id));
  return (
    <ModalSheet
      open
      title={t('reservasi.moveHoldTitle', { code })}
      width={440}
      onClose={busy ? undefined : onBack}
      footer={
        <>
          <GhostButton disabled={busy} onPress={onBack}>
            {t('common.back')}
          </GhostButton>
          <PrimaryCta
            label={t('reservasi.moveHoldConfirm', { code })}
            busy={busy}
            onPress={() => void attempt(() => props.onConfirm(minutes))}
            style={styles.share}
          />
        </>
      }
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
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  about: { paddingBottom: 16, fontSize: 15, lineHeight: 22 },
  hours: { flexDirection: 'row', gap: 8 },
  share: { flex: 1 },
});
