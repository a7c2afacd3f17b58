import type { RecurringExpense } from '@meradin/wire/shift/recurringExpenses';
import { useCallback, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useOutlets } from '../../api/outlet/useTillOutlet';
import { fetchRecurringExpenses } from '../../api/shift/recurringExpenses';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { LoadFrame } from '../../kit/load/LoadFrame';
import { failedFetch, LOADING_FETCH, okFetch } from '../../kit/load/loadState';
import { useLoadView } from '../../kit/load/useLoadView';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Press } from '../../kit/Press';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useOutletsToRun } from '../../session/useOwnOutlets';
import { RecurringForm } from './RecurringForm';
import { rhythmText } from './rhythm';

/** What is spent again and again, at one outlet or at all. The till offers it on the day when it falls due. */
export function RecurringSheet({ outletId, onClose }: { outletId: string | undefined; onClose: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const [known, setKnown] = useState<readonly RecurringExpense[] | null>(null);
  const [fetched, setFetched] = useState(LOADING_FETCH);
  const [open, setOpen] = useState<RecurringExpense | 'new' | null>(null);
  const all = useOutlets();
  const own = useOutletsToRun();
  const places = (outletId ? [outletId] : own.map(({ id }) => id)).join();
  const read = useCallback(() => {
    Promise.all(places.split(',').map(fetchRecurringExpenses)).then(
      (found) => {
        setKnown(found.flat());
        setFetched(okFetch());
      },
      (error) => setFetched(failedFetch(error)),
    );
  }, [places]);
  useEffect(read, [read]);
  const state = useLoadView(fetched, known !== null, false);
  const nameOf = (id: string) => (all.length > 1 ? all.find((outlet) => outlet.id === id)?.name : undefined);
  if (open) {
    return (
      <RecurringForm
        outletId={outletId}
        expense={open === 'new' ? null : open}
        onClose={() => setOpen(null)}
        onSaved={() => {
          setOpen(null);
          read();
        }}
      />
    );
  }
  return (
    <ButtonSheet
      width={560}
      title={t('recurring.title')}
      subtitle={t('recurring.about')}
      onClose={onClose}
      testID="recurring-new"
      buttonIcon={I.Plus}
      label={t('recurring.new')}
      disabled={known === null}
      onPress={() => setOpen('new')}
    >
      <LoadFrame testID="recurring" state={state} onRetry={read} skeleton={<SkeletonRows rows={3} />}>
        {known?.length === 0 && <SubText style={styles.none}>{t('recurring.none')}</SubText>}
        {known?.map((expense) => (
          <Press
            key={expense.id}
            onPress={() => setOpen(expense)}
            style={[styles.row, { borderColor: theme.rowRule }]}
          >
            <View style={styles.fill}>
              <Text numberOfLines={1} style={styles.name}>
                {expense.name}
              </Text>
              <SubText style={styles.about}>
                {[
                  nameOf(expense.outlet_id),
                  rhythmText(expense, t, locale),
                  t(`recurring.from.${expense.payment_source}`),
                ]
                  .filter(Boolean)
                  .join(' · ')}
              </SubText>
            </View>
            <Text style={styles.amount}>
              {expense.amount_varies
                ? t('recurring.aboutTpl', { amount: fmtIDR(expense.amount_minor) })
                : fmtIDR(expense.amount_minor)}
            </Text>
            <I.Chevron size={18} color={theme.textMuted} />
          </Press>
        ))}
      </LoadFrame>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1, minWidth: 0 },
  none: { paddingVertical: 40, fontSize: 15, lineHeight: 21, textAlign: 'center' },
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12, borderBottomWidth: 1 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  about: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
