import { addDays, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { NewRecurringExpense, RecurringExpense } from '@meradin/wire/shift/recurringExpenses';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useOutlets } from '../../api/outlet/useTillOutlet';
import { addRecurringExpense, changeRecurringExpense } from '../../api/shift/recurringExpenses';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { FormPart } from '../../kit/form/FormPart';
import { TextField } from '../../kit/form/TextField';
import { useAttempt } from '../../kit/load/useAttempt';
import { useNewRecord } from '../../kit/load/useNewRecord';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { PadField } from '../../kit/settings/PadField';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { ProblemText } from '../../kit/text/ProblemText';
import { useOutletsToRun } from '../../session/useOwnOutlets';
import { Choices } from '../movements/Choices';
import { categoryLabel } from '../movements/purposes';
import { useExpenseCategories } from '../movements/useExpenseCategories';
import { ScheduleParts } from './ScheduleParts';
import { useSchedule } from './useSchedule';

type Source = RecurringExpense['payment_source'];

const SOURCES: readonly Source[] = ['drawer', 'cash_outside', 'bank', 'owner'];

/** Makes or changes something that is spent again and again. */
export function RecurringForm(props: {
  /** Missing: the form asks for it. */
  outletId: string | undefined;
  expense: RecurringExpense | null;
  onClose: () => void;
  onSaved: () => void;
}) {
  const t = useT();
  const { expense } = props;
  const outlets = useOutlets();
  const own = useOutletsToRun();
  const [chosen, choose] = useState(props.outletId ?? (own.length === 1 ? own[0]?.id : undefined));
  const outlet = outlets.find(({ id }) => id === (expense?.outlet_id ?? chosen));
  const today = businessToday(clockNow(), outletClock(outlet));
  const categories = useExpenseCategories();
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
  // What nobody has said would ask the drawer for a transfer once more.
  const [source, setSource] = useState<Source | undefined>(expense?.payment_source);
  const before = expense?.schedules.at(-1);
  const when = useSchedule(before, today);
  const { busy, problem, attempt } = useAttempt({ failedKey: 'recurring.failed' });

  const isReady =
    outlet !== undefined &&
    name.trim() !== '' &&
    source !== undefined &&
    category !== undefined &&
    Number(amount) > 0 &&
    when.isValid;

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
    payment_source: source!,
  };
  const change = (to: Parameters<typeof changeRecurringExpense>[1]) =>
    run(() => changeRecurringExpense(expense!.id, to));
  const save = () =>
    expense
      ? change({ ...about, ...(when.isChanged && { schedule: when.schedule }) })
      : run(() => make({ outlet_id: outlet!.id, ...about, schedule: when.schedule }));
  /** What fell due until yesterday stays due. */
  const end = () => change({ ends_on: addDays(today, -1) });
  const isEnded = expense !== null && (!before || (before.ends_on ?? today) < today);
  return (
    <ButtonSheet
      title={t(expense ? 'recurring.edit' : 'recurring.new')}
      subtitle={outlets.length > 1 ? outlet?.name : undefined}
      busy={busy}
      onClose={props.onClose}
      beside={
        expense &&
        !isEnded && (
          <GhostButton tone="danger" disabled={busy} onPress={() => void end()}>
            {t('recurring.end')}
          </GhostButton>
        )
      }
      testID="recurring-save"
      label={t('common.save')}
      disabled={!isReady}
      onPress={() => void save()}
    >
      {/* After a first try it may stand there already. */}
      {!expense && !props.outletId && own.length > 1 && !problem && (
        <FormPart label={t('reports.outlet.title')}>
          <Choices of={own.map(({ id, name: label }) => ({ id, label }))} chosen={chosen} onPick={choose} />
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
      <FormPart
        label={t('recurring.source')}
        hint={source === 'drawer' ? t('recurring.drawerHint') : undefined}
      >
        <Choices
          of={SOURCES.map((id) => ({ id, label: t(`recurring.from.${id}`) }))}
          chosen={source}
          onPick={setSource}
        />
      </FormPart>
      <FormPart label={t('recurring.category')}>
        <Choices
          of={categories.map((one) => ({ id: one.id, label: categoryLabel(one, t) }))}
          chosen={category}
          onPick={setCategory}
        />
      </FormPart>
      <FormPart label={t('recurring.amount')}>
        <PadField title={t('recurring.amount')} value={amount} onChange={setAmount} />
        <ToggleRow last label={t('recurring.varies')} value={varies} onChange={setVaries} />
      </FormPart>
      <ScheduleParts form={when} today={today} hint={expense ? t('recurring.sinceHint') : undefined} />
      <ProblemText style={styles.failure}>{problem}</ProblemText>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  failure: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
