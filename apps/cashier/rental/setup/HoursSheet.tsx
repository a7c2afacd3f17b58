import type { RentalSetupDraft } from '@meradin/domain/rental/setup/setupDraft';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Segmented } from '../../kit/settings/Segmented';
import { TimeRow } from '../TimeRow';

type Hours = RentalSetupDraft['hours'];

/** When the outlet is open: each of these hours needs a price. */
export function HoursSheet(props: { hours: Hours; onApply: (hours: Hours) => void; onClose: () => void }) {
  const t = useT();
  const [hours, setHours] = useState(props.hours);
  const { open_min, close_min } = hours.days[0]!;
  const setTime = (time: { open_min: number } | { close_min: number }) =>
    setHours({ mode: 'same', days: hours.days.map((day) => ({ ...day, ...time, closed: false })) });
  return (
    <ModalSheet
      open
      title={t('rental.outlet.hours.title')}
      subtitle={t('rental.outlet.hours.sheetSub')}
      onClose={props.onClose}
      footer={
        <>
          <GhostButton onPress={props.onClose}>{t('common.cancel')}</GhostButton>
          <PrimaryCta
            label={t('rental.cfg.holiday.apply')}
            onPress={() => props.onApply(hours)}
            style={styles.apply}
          />
        </>
      }
    >
      <Segmented
        full
        value={hours.mode === '24h' ? '24h' : 'same'}
        onChange={(mode) => setHours({ ...hours, mode })}
        options={[
          { id: 'same', label: t('rental.outlet.hours.same') },
          { id: '24h', label: t('rental.outlet.hours.allDay') },
        ]}
      />
      {hours.mode !== '24h' && (
        <View>
          <TimeRow
            label={t('rental.outlet.hours.open')}
            minute={open_min}
            onChange={(minute) => setTime({ open_min: minute })}
          />
          <TimeRow
            last
            label={t('rental.outlet.hours.close')}
            minute={close_min}
            onChange={(minute) => setTime({ close_min: minute })}
          />
        </View>
      )}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({ apply: { flexGrow: 1 } });
