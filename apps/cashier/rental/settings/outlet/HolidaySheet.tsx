/*
 * Lists the coming holidays with a switch for each, lets somebody add a date by hand, and sets
 * which tariff holds on the evening before a holiday. Changes go to the draft store at once,
 * through putOps for holidays and putKelas for the eve tariff, so the done button has nothing to
 * save and just closes. The rows are worked out from config at each render and show a change when
 * config carries it. Adding a date takes over the whole sheet until it is finished or left.
 */
import { isPriced, isRegular } from '@meradin/domain/rental/clock/priceWindow';
import type { RentalConfig, RentalOutlet } from '@meradin/domain/rental/config';
import { rentalEveTariffOf, rentalWithEveTariff } from '@meradin/domain/rental/setup/eveTariff';
import { rentalBaseKelasOf } from '@meradin/domain/rental/setup/kelasPrices';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../../api/http/serverClock';
import { newClientEventId } from '../../../api/write/clientEventId';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { SelectChip } from '../../../kit/controls/SelectChip';
import { MonthGrid } from '../../../kit/dates/MonthGrid';
import { TextField } from '../../../kit/form/TextField';
import { I } from '../../../kit/icons/I';
import { ModalSheet } from '../../../kit/modal/ModalSheet';
import { Note } from '../../../kit/settings/Note';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { ApplyButton } from '../../ApplyButton';
import { putKelas, putOps } from '../draftStore';
import { dateText, type HolidayRow, outletToday, upcomingHolidays } from './holidayDates';
import { undecreedYear } from './soonUnchecked';

/**
 * Given to MonthGrid as its today in place of the real date. AddHolidaySheet itself compares the
 * picked day with the outlet's date, which lets it explain in a note why a past day can't be
 * added.
 */
const LAST_DAY = '9999-12-31';

/** On which dates the holiday prices hold, and what the evening before them costs. */
export function HolidaySheet(props: { config: RentalConfig; outlet: RentalOutlet; onClose: () => void }) {
  const t = useT();
  const locale = useLocale();
  const { config, outlet, onClose } = props;
  // One reading serves the list, the year and the outlet's today, so that they can't fall on
  // different sides of midnight within a render.
  const nowMs = clockNow();
  const [isAdding, setAdding] = useState(false);
  // Holds both kept dates and decreed ones that nobody has kept yet. The latter have a null id and
  // start switched off.
  const holidays = upcomingHolidays(config, outlet, nowMs);
  // Null means that there is no year to mention. Otherwise the sheet opens with a note that names
  // it.
  const year = undecreedYear(outlet, nowMs);
  // Switching on a decreed row gives it a new id; a kept row goes out under its own id, so it is
  // replaced and not doubled. Switching off a kept row deletes it. If its date is also a decreed
  // one, upcomingHolidays then lists it again, unconfirmed; a date added by hand is gone from the
  // list. The outlet_id is carried along unchanged, so a decreed day with null there holds for
  // each outlet.
  const put = (holiday: HolidayRow, confirmed: boolean) => {
    const { id, outlet_id, date, name, source } = holiday;
    if (id && !confirmed) putOps({ op: 'holiday.delete', data: { id } });
    else {
      const data = { id: id ?? newClientEventId(), outlet_id, date, name, source, confirmed };
      putOps({ op: 'holiday.put', data });
    }
  };
  // This return stands below the hooks, which React needs to run in the same order at each render.
  // Leaving AddHolidaySheet unmounts it, so a half-typed name isn't there the next time. Only
  // confirmed dates count as taken: a decreed day that is still off can be added by hand under
  // another name, and the kept one then hides the decreed one.
  if (isAdding) {
    return (
      <AddHolidaySheet
        today={outletToday(outlet, nowMs)}
        taken={holidays.filter(({ confirmed }) => confirmed).map(({ date }) => date)}
        onBack={() => setAdding(false)}
        onAdd={(date, name) => {
          // A date added by hand carries this outlet's id and so holds here only, unlike a decreed
          // day. The null id makes put create a new one.
          put({ id: null, outlet_id: outlet.id, date, name, source: 'manual', confirmed: true }, true);
          setAdding(false);
        }}
      />
    );
  }
  return (
    <ModalSheet
      width={560}
      title={t('rental.outlet.holidays')}
      subtitle={t('rental.holidaySheet.sub')}
      subtitleLines={3}
      onClose={onClose}
      footer={
        <>
          <GhostButton icon={I.Plus} onPress={() => setAdding(true)}>
            {t('rental.holidaySheet.add')}
          </GhostButton>
          <PrimaryCta label={t('common.done')} onPress={onClose} style={styles.grow} />
        </>
      }
    >
      {year !== null && <Note>{t('rental.holidaySheet.noList', { year })}</Note>}
      {holidays.map((holiday, index) => (
        <ToggleRow
          key={`${holiday.date} ${holiday.name}`}
          label={holiday.name}
          desc={dateText(holiday.date, locale, outletToday(outlet, nowMs))}
          value={holiday.confirmed}
          onChange={(confirmed) => put(holiday, confirmed)}
          last={index === holidays.length - 1}
        />
      ))}
      <EveTariffs config={config} />
    </ModalSheet>
  );
}

/**
 * Gives each category a row of chips with the tariff names of its base kelas, plus one for no eve
 * tariff.
 */
function EveTariffs({ config }: { config: RentalConfig }) {
  const t = useT();
  const theme = useThemeOnly();
  return config.categories.map((category) => {
    // Several windows can share a tariff name, so the names go into a set: windows called A, B and
    // B give two chips. Windows that aren't both priced and regular are left out, so a name used
    // just by those isn't offered. Without a base kelas there are no names and no row.
    const base = rentalBaseKelasOf(config, category.id);
    const names = new Set(
      base?.windows.filter((window) => isPriced(window) && isRegular(window)).map(({ name }) => name),
    );
    // With one tariff for the whole week there is nothing to choose.
    if (!base || names.size < 2) return null;
    // Null selects the first chip. The choice is read back from the windows themselves and not
    // from a setting of its own.
    const current = rentalEveTariffOf(base.windows);
    // Writes the whole base kelas back with its windows reworked, starting from the windows in
    // config. A null name stands for no eve tariff.
    const choose = (name: string | null) =>
      putKelas({ ...base, windows: rentalWithEveTariff(base.windows, name) });
    return (
      <View key={category.id} style={[styles.eve, { borderColor: theme.rowRule }]}>
        <Text style={styles.label}>{t('rental.holidaySheet.eve', { category: category.name })}</Text>
        <View style={styles.chips}>
          <SelectChip
            label={t('rental.holidaySheet.eveNone')}
            selected={current === null}
            onPress={() => choose(null)}
          />
          {[...names].map((name) => (
            <SelectChip key={name} label={name} selected={name === current} onPress={() => choose(name)} />
          ))}
        </View>
      </View>
    );
  });
}

/**
 * Asks for one date and a name. Dates are compared as text, which follows the calendar because
 * they are written year first with fixed widths: '2026-12-31' comes before '2027-01-01'. A blank
 * name, a past date or a taken date keeps the button off, and the two date cases also show a note.
 * The name is handed over without spaces at its ends.
 */
function AddHolidaySheet(props: {
  today: string;
  taken: readonly string[];
  onBack: () => void;
  onAdd: (date: string, name: string) => void;
}) {
  const t = useT();
  // Today is just the starting point. It may itself be taken, in which case the note shows before
  // anything is picked.
  const [date, setDate] = useState(props.today);
  const [name, setName] = useState('');
  return (
    <ModalSheet
      title={t('rental.holidaySheet.add')}
      onBack={props.onBack}
      onClose={props.onBack}
      footer={
        <ApplyButton
          disabled={name.trim() === '' || date < props.today || props.taken.includes(date)}
          onPress={() => props.onAdd(date, name.trim())}
        />
      }
    >
      <View style={styles.form}>
        <TextField
          value={name}
          maxLength={60}
          placeholder={t('rental.holidaySheet.name')}
          accessibilityLabel={t('rental.holidaySheet.name')}
          onChangeText={setName}
        />
        <MonthGrid from={date} to={date} today={LAST_DAY} onPick={setDate} />
        {date < props.today && <Note tone="gold">{t('rental.holidaySheet.past')}</Note>}
        {props.taken.includes(date) && <Note tone="gold">{t('rental.holidaySheet.taken')}</Note>}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  grow: { flexGrow: 1 },
  eve: { gap: 8, paddingTop: 16, marginTop: 8, borderTopWidth: 1 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  form: { gap: 14 },
});
