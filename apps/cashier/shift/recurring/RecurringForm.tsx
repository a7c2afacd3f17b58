import { addDays, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { recurringValid } from '@meradin/domain/schedule/recurring';
import type { NewRecurringExpense, RecurringExpense } from '@meradin/wire/shift/recurringExpenses';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useOutlets } from '../../api/outlet/useTillOutlet';
import { addRecurringExpense, changeRecurringExpense } from '../../api/shift/recurringExpenses';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { SelectChip } from '../../kit/controls/SelectChip';
import { dayLabel } from '../../kit/dates/dayLabel';
import { MonthGrid } from '../../kit/dates/MonthGrid';
import { FormPart } from '../../kit/form/FormPart';
import { TextField } from '../../kit/form/TextField';
import { useAttempt } from '../../kit/load/useAttempt';
import { useNewRecord } from '../../kit/load/useNewRecord';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { PadField } from '../../kit/settings/PadField';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useOutletsToRun } from '../../session/useOwnOutlets';
import { categoryLabel } from '../movements/purposes';
import { useExpenseCategories } from '../movements/useExpenseCategories';
import { weekdayName } from './rhythm';

type Schedule = NewRecurringExpense['schedule'];
type Source = RecurringExpense['payment_source'];

const WEEK = [0, 1, 2, 3, 4, 5, 6];
const SOURCES: readonly Source[] = ['drawer', 'cash_outside', 'bank', 'owner'];
const YEARS_AHEAD_DAYS = 730;

/** Makes or changes something that is spent again and again. */
export function RecurringForm(props: {
  /** Missing: the form asks for it. */
  outletId: string | undefined;
  expense: RecurringExpense | null;
  onClose: () => void;
  onSaved: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const { expense } = props;
  const outlets = useOutlets();
  const own = useOutletsToRun();
  const [chosen, choose] = useState(props.outletId ?? (own.length === 1 ? own[0]?.id : undefined));
  const outlet = outlets.find(({ id }) => id === (expense?.outlet_id ?? chosen));
  const today = businessToday(clockNow(), outletClock(outlet));
  const categories = useExpenseCategories();
  const before = expense?.schedules.at(-1);
  const make = useNewRecord(
    addRecurringExpense,
    ({ id }, { outlet_id: _, schedule, ...about }: Omit<NewRecurringExpense, 'client_event_id'>) => {
      // From today, since nothing of the schedule that was typed before may fall due.
      const to = { ...about, schedule: { ...schedule, effective_from: today } };
      return changeRecurringExpense(id, to);
    },
  );
  const [name, setName] = useState(expense?.name ?? '');
  const [category, setCategory] = useState(expense?.category_id);
  const [amount, setAmount] = useState(expense ? `${expense.amount_minor}` : '');
  const [varies, setVaries] = useState(expense?.amount_varies ?? false);
  const [source, setSource] = useState<Source>(expense?.payment_source ?? 'drawer');
  const [freq, setFreq] = useState<Schedule['freq']>(before?.freq ?? 'monthly');
  const [dayOfMonth, setDayOfMonth] = useState(`${before?.day_of_month ?? 1}`);
  const [weekday, setWeekday] = useState(before?.weekday ?? 0);
  const [everyDays, setEveryDays] = useState(`${before?.every_n_days ?? 14}`);
  // What begins later still does, whatever else about it changes.
  const begins = before && before.starts_on > today ? before.starts_on : today;
  const [days, setDays] = useState({ since: begins, until: before?.ends_on ?? '' });
  const [picked, pick] = useState<keyof typeof days | null>(null);
  const { busy, problem, attempt } = useAttempt({ failedKey: 'recurring.failed' });

  const rhythm = {
    freq,
    ...(freq === 'monthly' && { day_of_month: Number(dayOfMonth) }),
    ...(freq === 'weekly' && { weekday }),
    ...(freq === 'every_n_days' && { every_n_days: Number(everyDays) }),
  };
  const { since, until } = days;
  const schedule: Schedule = { ...rhythm, starts_on: since, effective_from: since, ends_on: until || null };
  const isSameRhythm =
    before !== undefined &&
    since === begins &&
    (before.ends_on ?? '') === until &&
    Object.entries(rhythm).every(([field, value]) => before[field as keyof Schedule] === value);
  const isReady =
    outlet !== undefined &&
    name.trim() !== '' &&
    category !== undefined &&
    Number(amount) > 0 &&
    recurringValid(schedule);

  const run = (write: () => Promise<unknown>) =>
    attempt(async () => {
      await write();
      props.onSaved();
    });
  const about = {
    name: name.trim(),
    category_id: category ?? '',
    amount_minor: Number(amount),
    amount_varies: varies,
    payment_source: source,
  };
  const change = (to: Parameters<typeof changeRecurringExpense>[1]) =>
    run(() => changeRecurringExpense(expense!.id, to));
  const save = () =>
    expense
      ? change({ ...about, ...(!isSameRhythm && { schedule }) })
      : run(() => make({ outlet_id: outlet!.id, ...about, schedule }));
  /** What fell due until yesterday stays due. */
  const end = () => change({ ends_on: addDays(today, -1) });
  const isEnded = expense !== null && (!before || (before.ends_on ?? today) < today);
  return (
    <ModalSheet
      open
      title={t(expense ? 'recurring.edit' : 'recurring.new')}
      subtitle={outlets.length > 1 ? outlet?.name : undefined}
      onClose={busy ? undefined : props.onClose}
      footer={
        <>
          {expense && !isEnded && (
            <GhostButton tone="danger" disabled={busy} onPress={() => void end()}>
              {t('recurring.end')}
            </GhostButton>
          )}
          <PrimaryCta
            testID="recurring-save"
            label={t('common.save')}
            busy={busy}
            disabled={!isReady}
            onPress={() => void save()}
            style={styles.fill}
          />
        </>
      }
    >
      {/* After a first try it may stand there already. */}
      {!expense && !props.outletId && own.length > 1 && !problem && (
        <FormPart label={t('reports.outlet.title')}>
          <View style={styles.chips}>
            {own.map(({ id, name: place }) => (
              <SelectChip key={id} label={place} selected={id === chosen} onPress={() => choose(id)} />
            ))}
          </View>
        </FormPart>
      )}
      <FormPart label={t('recurring.name')}>
        <TextField
          value={name}
          maxLength={80}
          placeholder={t('recurring.namePlaceholder')}
          accessibilityLabel={t('recurring.name')}
          onChangeText={setName}
        />
      </FormPart>
      <FormPart label={t('recurring.category')}>
        <View style={styles.chips}>
          {categories.map((one) => (
            <SelectChip
              key={one.id}
              label={categoryLabel(one, t)}
              selected={one.id === category}
              onPress={() => setCategory(one.id)}
            />
          ))}
        </View>
      </FormPart>
      <FormPart label={t('recurring.amount')}>
        <PadField title={t('recurring.amount')} value={amount} onChange={setAmount} />
        <ToggleRow last label={t('recurring.varies')} value={varies} onChange={setVaries} />
      </FormPart>
      <FormPart label={t('recurring.when')}>
        <SegmentedTabs
          fullWidth
          segments={(['monthly', 'weekly', 'every_n_days'] as const).map((id) => ({
            id,
            label: t(`recurring.freq.${id}`),
          }))}
          value={freq}
          onChange={setFreq}
        />
        {freq === 'monthly' && (
          <PadField
            mode="count"
            max={31}
            title={t('recurring.dayOfMonth')}
            value={dayOfMonth}
            onChange={setDayOfMonth}
          />
        )}
        {freq === 'every_n_days' && (
          <PadField
            mode="count"
            max={90}
            title={t('recurring.everyDays')}
            value={everyDays}
            onChange={setEveryDays}
          />
        )}
        {freq === 'weekly' && (
          <View style={styles.chips}>
            {WEEK.map((day) => (
              <SelectChip
                key={day}
                label={weekdayName(day, locale)}
                selected={day === weekday}
                onPress={() => setWeekday(day)}
              />
            ))}
          </View>
        )}
      </FormPart>
      <FormPart label={t('recurring.days')} hint={expense ? t('recurring.sinceHint') : undefined}>
        <View style={styles.chips}>
          {(['since', 'until'] as const).map((side) => (
            <SelectChip
              key={side}
              testID={`recurring-${side}`}
              label={
                days[side]
                  ? t(`recurring.${side}Tpl`, { day: dayLabel(days[side], locale) })
                  : t('recurring.noEnd')
              }
              selected={picked === side}
              onPress={() => pick(picked === side ? null : side)}
            />
          ))}
        </View>
        {picked && (
          <MonthGrid
            from={days[picked] || today}
            to={days[picked] || today}
            earliest={today}
            today={addDays(today, YEARS_AHEAD_DAYS)}
            onPick={(day) => {
              setDays({ ...days, [picked]: day });
              pick(null);
            }}
          />
        )}
      </FormPart>
      <FormPart
        label={t('recurring.source')}
        hint={source === 'drawer' ? t('recurring.drawerHint') : undefined}
      >
        <View style={styles.chips}>
          {SOURCES.map((one) => (
            <SelectChip
              key={one}
              label={t(`recurring.from.${one}`)}
              selected={one === source}
              onPress={() => setSource(one)}
            />
          ))}
        </View>
      </FormPart>
      {problem && (
        <View role="alert">
          <Text style={[styles.failure, { color: theme.tonesRose.fg }]}>{problem}</Text>
        </View>
      )}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  failure: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
