import { isPriced, isRegular } from '@meradin/domain/rental/clock/priceWindow';
import type { RentalConfig, RentalKelas, RentalOutlet } from '@meradin/domain/rental/config';
import { rentalHoursToPrice } from '@meradin/domain/rental/setup/configGaps';
import { rentalFitWindows } from '@meradin/domain/rental/setup/fitWindows';
import { rentalOutletsOfKelas } from '@meradin/domain/rental/setup/kelasOpenAt';
import { rentalPaintWindows } from '@meradin/domain/rental/setup/paintWindows';
import type { RentalPriceWindow } from '@meradin/domain/rental/types';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SelectChip } from '../../kit/controls/SelectChip';
import { amountDigits } from '../../kit/form/digitsAfter';
import { TextField } from '../../kit/form/TextField';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { padMoney } from '../../kit/pad/padValue';
import { Note } from '../../kit/settings/Note';
import { MutedText } from '../../kit/text/Text';
import { ApplyButton } from '../ApplyButton';
import { TimeRow } from '../TimeRow';
import { putKelas } from './draftStore';

const ROWS = [0, 1, 2, 3, 4, 5, 6];

interface TariffSheetProps {
  config: RentalConfig;
  kelas: RentalKelas;
  outlet: RentalOutlet;
  /** Null for a new one. */
  name: string | null;
  onClose: () => void;
}

/** What a tariff is called and when it holds. Hours that it takes are taken from the others. */
export function TariffSheet({ config, kelas, outlet, name, onClose }: TariffSheetProps) {
  const t = useT();
  const own = kelas.windows.filter((window) => window.name === name && !window.is_holiday_eve);
  const [first] = own;
  const isHoliday = first?.is_holiday ?? false;
  const [typed, setTyped] = useState(name ?? '');
  const [price, setPrice] = useState('');
  const [days, setDays] = useState(first && !isHoliday ? first.days : 0);
  const [from, setFrom] = useState(first?.start_min ?? 600);
  const [to, setTo] = useState(first?.end_min ?? 1020);
  const label = typed.trim();
  const isTaken = label !== name && kelas.windows.some((window) => window.name === label);
  const amount = padMoney(price);
  const rows = isHoliday ? [7] : ROWS.filter((row) => (days & (1 << row)) !== 0);
  const canApply = label !== '' && !isTaken && rows.length > 0 && (name !== null || amount > 0);
  const hoursChanged =
    !first || from !== first.start_min || to !== first.end_min || (!isHoliday && days !== first.days);

  // The same prices hold at other outlets, which may be open for longer.
  const elsewhere = rentalOutletsOfKelas(config, kelas.id).filter(({ id }) => id !== outlet.id);
  const toPrice = [outlet, ...elsewhere].flatMap(rentalHoursToPrice);
  const put = (windows: RentalPriceWindow[]) => {
    // Open hours that nobody prices any more go to the tariff before them. Closed ones go without, or no tariff could end
    // sooner in them.
    const priced = first ? windows : kelas.windows;
    const fitted = rentalFitWindows(windows, toPrice, outlet.day_cutoff_min, priced);
    putKelas({ ...kelas, windows: fitted });
    onClose();
  };
  const others = kelas.windows.filter((window) => !own.includes(window));
  const apply = () => {
    if (!hoursChanged) {
      const renamed = kelas.windows.map((window) =>
        own.includes(window) ? { ...window, name: label } : window,
      );
      putKelas({ ...kelas, windows: renamed });
      onClose();
      return;
    }
    const model = first ?? {
      ...kelas.windows.find(isPriced)!,
      price_per_hour: amount,
      price_manual: false,
      member_manual: false,
      is_holiday: false,
      is_holiday_eve: false,
    };
    if (!first && toPrice.some(({ closed }) => !closed)) {
      // Over the others, which keep their closed hours: one for Ramadan may be typed from the morning on.
      put([...others, { ...model, name: label, days, start_min: from, end_min: to }]);
      return;
    }
    // In the place that it had, without any hours, and then painted anew.
    const place = first ? kelas.windows.indexOf(first) : others.length;
    const windows = others.toSpliced(place, 0, { ...model, name: label, days: 0, end_min: model.start_min });
    put(rentalPaintWindows(windows, rows, from, to, { name: label }).windows);
  };

  return (
    <ModalSheet
      width={520}
      title={name ?? t('rental.tarif.new')}
      subtitle={t('rental.tarif.sheetSub')}
      onClose={onClose}
      footer={
        <>
          {name !== null && others.some((window) => isPriced(window) && isRegular(window)) && (
            <GhostButton tone="danger" onPress={() => put(others)}>
              {t('rental.tarif.remove')}
            </GhostButton>
          )}
          <ApplyButton disabled={!canApply} onPress={apply} />
        </>
      }
    >
      <View style={styles.body}>
        <TextField
          value={typed}
          maxLength={40}
          placeholder={t('rental.tarif.namePlaceholder')}
          accessibilityLabel={t('rental.tarif.name')}
          onChangeText={setTyped}
        />
        {isTaken && <Note tone="danger">{t('rental.tarif.nameTaken')}</Note>}
        {name === null && (
          <TextField
            value={price}
            prefix="Rp"
            mono
            keyboardType="number-pad"
            accessibilityLabel={t('rental.price.title')}
            placeholder={t('rental.price.title')}
            onChangeText={(text) => setPrice(amountDigits(text))}
          />
        )}
        {!isHoliday && (
          <View style={styles.days}>
            {ROWS.map((row) => (
              <SelectChip
                key={row}
                label={t(`rental.cfg.day.${row + 1}`)}
                selected={(days & (1 << row)) !== 0}
                onPress={() => setDays(days ^ (1 << row))}
              />
            ))}
          </View>
        )}
        <View>
          <TimeRow label={t('rental.tarif.from')} minute={from} onChange={setFrom} />
          <TimeRow label={t('rental.tarif.to')} minute={to} onChange={setTo} last />
        </View>
        {own.length > 1 && <MutedText style={styles.remark}>{t('rental.tarif.several')}</MutedText>}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  body: { gap: 14 },
  days: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  remark: { fontSize: 13, lineHeight: 18 },
});
