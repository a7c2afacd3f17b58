import { ScrollView, StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { FormPart } from '../../kit/form/FormPart';
import { formatDay } from '../../kit/format/days';
import { I } from '../../kit/icons/I';
import { useRevealInScroll } from '../../kit/keyboard/useRevealInScroll';
import { LargeSheet } from '../../kit/modal/LargeSheet';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCapMode } from '../../session/permissions/useCan';
import { CloseColumns } from '../close/CloseColumns';
import { useCloseSize } from '../close/closeSize';
import { NoteRow } from '../NoteRow';
import { needShift } from '../needShift';
import { AmountEntry } from './AmountEntry';
import { CategoryPart } from './CategoryPart';
import { Choices } from './Choices';
import { DueTiles } from './due/DueTiles';
import { billName, SupplierBills } from './due/SupplierBills';
import { CATAT_BIAYA_SOURCES } from './expenseRules';
import { type DrawerForm, openDrawerSheet } from './openDrawerSheet';
import { KeptAdvancePart, keptPartInSight } from './people/KeptAdvancePart';
import { NoteWithPhoto } from './photos/NoteWithPhoto';
import { useExpense } from './useExpense';

/** Money that the business spent elsewhere than from the drawer. */
export function ExpenseSheet(props: { opened: DrawerForm; outletId: string; onClose: () => void }) {
  const { opened, outletId, onClose } = props;
  const t = useT();
  const theme = useThemeOnly();
  const size = useCloseSize();
  const form = useExpense(opened, outletId, onClose);
  const { fields, change, categories, isBusy, save } = form;
  const reveal = useRevealInScroll(keptPartInSight(form.keptAdvance) ?? fields.categoryId ?? null, true, 'y');
  const leave = isBusy ? undefined : onClose;
  const { bill } = opened;
  const mayPayOut = useCapMode('cash.pay_out') !== 'deny';
  const sources =
    form.bill && mayPayOut ? (['drawer', ...CATAT_BIAYA_SOURCES] as const) : CATAT_BIAYA_SOURCES;
  /** That is a movement of the drawer, with its own rules. */
  const payFromDrawer = async () => {
    const { bill: paid } = form;
    onClose();
    if (await needShift()) openDrawerSheet('pay_out', { bill: paid, byHand: fields.byHand });
  };
  const amount = form.amount || undefined;
  const nameDay = useDayName();
  const day = form.days.find(({ offset }) => offset === fields.daysBack);
  // Of wages that an advance takes up, no money is left to be paid.
  const source = !amount && form.keptAdvance.amountMinor > 0 ? 'advance' : fields.source;
  const title = t(bill ? 'supplierBill.payTitle' : 'phone.shift.row.expense');
  return (
    <LargeSheet label={title} onClose={leave}>
      <CloseColumns
        size={size}
        title={title}
        subtitle={[form.outletName, bill ? billName(bill) : t('expense.about')].filter(Boolean).join(' · ')}
        onClose={leave}
        isLong={form.askedOutlets.length > 0}
        scrollProps={reveal.scrollProps}
        tray={
          <View style={styles.parts}>
            {form.askedOutlets.length > 0 && (
              <FormPart label={t('reports.outlet.title')}>
                <Choices
                  of={form.askedOutlets.map(({ id, name: label }) => ({ id, label }))}
                  chosen={form.outletId}
                  disabled={isBusy}
                  onPick={form.pickOutlet}
                />
              </FormPart>
            )}
            <DueTiles {...form.dueTiles} onChoose={form.payDue} disabled={isBusy} />
            {!bill && categories.length > 0 && (
              <CategoryPart
                outletId={form.outletId}
                chosen={fields.categoryId}
                disabled={isBusy}
                onPick={form.pickCategory}
                placeOf={reveal.itemProps}
              />
            )}
            <KeptAdvancePart form={form.keptAdvance} disabled={isBusy} placeOf={reveal.itemProps} />
            {!bill && form.bills.length > 0 && (
              <FormPart label={t('supplierBill.orBill')}>
                <SupplierBills
                  bills={form.bills}
                  chosen={fields.billId}
                  onChoose={form.payBill}
                  disabled={isBusy}
                />
              </FormPart>
            )}
            <FormPart label={t('expense.source')}>
              <Choices
                of={sources.map((id) => ({ id, label: t(`expense.source.${id}`) }))}
                chosen={fields.source}
                disabled={isBusy}
                onPick={(source) => (source === 'drawer' ? void payFromDrawer() : form.payFrom(source))}
              />
            </FormPart>
            <FormPart label={t('expense.day')}>
              <Days
                days={form.days}
                chosen={fields.daysBack}
                disabled={isBusy}
                onPick={(daysBack) => change({ daysBack })}
              />
            </FormPart>
            <FormPart label={t('till.note')}>
              <NoteWithPhoto
                {...form.noteWithPhoto}
                placeholder={t('expense.notePlaceholder')}
                disabled={isBusy}
              />
            </FormPart>
          </View>
        }
        paper={
          <View style={styles.paper}>
            {form.error && <NoteRow tone={theme.tonesRose} icon={I.AlertTri} text={form.error} alert />}
            <AmountEntry
              // Once a bill is chosen, the next digit begins another amount.
              key={fields.billId}
              label={form.keptAdvance.paidText ?? t('expense.amount')}
              {...form.amountEntry}
              onEnter={save}
              keyHeight={size.keyHeight}
              room={size.room}
              disabled={isBusy}
            />
          </View>
        }
        foot={
          <PrimaryCta
            testID="save-expense"
            label={t(fields.billId ? 'supplierBill.pay' : 'expense.save')}
            amount={amount}
            // Both were filled in beforehand, and may lie below the edge.
            sub={[
              form.keptAdvance.fullText(amount ?? 0),
              [form.saidOutlet, day && nameDay(day), t(`expense.source.${source}`)]
                .filter(Boolean)
                .join(' · '),
            ]
              .filter(Boolean)
              .join('\n')}
            inactive={!form.isReady}
            busy={isBusy}
            onPress={save}
            style={styles.fill}
          />
        }
      />
    </LargeSheet>
  );
}

const NAMED = ['expense.today', 'expense.yesterday'];

type ExpenseDay = ReturnType<typeof useExpense>['days'][number];

function useDayName() {
  const t = useT();
  const locale = useLocale();
  return ({ offset, date }: ExpenseDay) => (NAMED[offset] ? t(NAMED[offset]) : formatDay(date, locale));
}

function Days({
  days,
  ...props
}: {
  days: readonly ExpenseDay[];
  chosen: number;
  disabled: boolean;
  onPick: (daysBack: number) => void;
}) {
  const nameDay = useDayName();
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.days}
      contentContainerStyle={styles.dayChips}
    >
      <Choices of={days.map((day) => ({ id: day.offset, label: nameDay(day) }))} {...props} inOneRow />
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  parts: { paddingHorizontal: 8, paddingTop: 8 },
  paper: { gap: 10 },
  // To the edges of the tray, where the last chip shows that there are more.
  days: { flexGrow: 0, marginHorizontal: -8 },
  dayChips: { paddingHorizontal: 8 },
});
