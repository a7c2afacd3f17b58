/*
 * Loads the weekly class plans of an outlet, lists them by starting time and opens one for editing
 * or a new one. The list and the editor take turns in the same place, decided by one piece of
 * state. After a save the editor closes, the plans are fetched again and the caller is told, since
 * the timetable may have changed too.
 */
import type { KelasTemplate } from '@meradin/wire/classes/classes';
import { useCallback, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { fetchClassPlans } from '../../api/classes/classes';
import { translateApiError } from '../../api/http/translateApiError';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { dayLabel } from '../../kit/dates/dayLabel';
import { clockOfMinute } from '../../kit/format/clock';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { RowPress } from '../../kit/RowPress';
import { LoadError } from '../../kit/settings/LoadError';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { PlanSheet } from './PlanSheet';
import { weekdayNames } from './weekdayNames';

/** The classes that come back each week. */
export function ClassPlans(props: { outletId: string; onChanged: () => void; onClose: () => void }) {
  const { outletId } = props;
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  // Null means not loaded yet and shows the skeleton; an empty list means that there are no plans,
  // and then just the button for a new one is left.
  const [plans, setPlans] = useState<readonly KelasTemplate[] | null>(null);
  const [error, setError] = useState<string | null>(null);
  // Three cases in one: null shows the list, 'new' an empty editor, and a plan the editor for that
  // plan.
  const [edited, edit] = useState<KelasTemplate | 'new' | null>(null);
  // Clears the error first, so a retry takes the message away at once. Plans loaded earlier stay
  // visible until the new ones arrive. If the fetch fails, the error takes the place of the list,
  // though the plans are kept. Sorting is by start_min, so 540 comes before 1080.
  const load = useCallback(() => {
    setError(null);
    fetchClassPlans(outletId).then(
      ({ templates }) => setPlans(templates.sort((one, other) => one.start_min - other.start_min)),
      (failure) => setError(translateApiError(failure, t)),
    );
  }, [outletId, t]);
  // Runs at the start and again when load changes, which happens with another outlet or another
  // translate function.
  useEffect(load, [load]);
  // Returns the editor instead of the list, but this component stays mounted, so the loaded plans
  // are still there when the editor closes.
  if (edited) {
    return (
      <PlanSheet
        outletId={outletId}
        plan={edited === 'new' ? null : edited}
        onClose={() => edit(null)}
        onSaved={() => {
          edit(null);
          load();
          props.onChanged();
        }}
      />
    );
  }
  // Under each name stands a single date if the plan has one, else a word for the whole week if it
  // has seven days, else the names of its days. Days count from 1 while the names are an array
  // from 0, so day 3 takes the name at index 2.
  return (
    <ButtonSheet
      title={t('kelas.plans')}
      width={560}
      onClose={props.onClose}
      buttonIcon={I.Plus}
      label={t('kelas.plan.new')}
      onPress={() => edit('new')}
    >
      {error ? (
        <LoadError message={error} onRetry={load} />
      ) : plans === null ? (
        <SkeletonRows />
      ) : (
        plans.map((plan) => (
          <RowPress
            key={plan.id}
            label={plan.name}
            onPress={() => edit(plan)}
            style={[styles.row, { borderColor: theme.rowRule }]}
          >
            <Text style={styles.time}>{clockOfMinute(plan.start_min, locale)}</Text>
            <View style={styles.what}>
              <Text numberOfLines={1} style={styles.name}>
                {plan.name}
              </Text>
              <SubText numberOfLines={1} style={styles.days}>
                {plan.only_on
                  ? dayLabel(plan.only_on, locale)
                  : plan.weekdays.length === 7
                    ? t('kelas.plan.everyDay')
                    : plan.weekdays.map((day) => weekdayNames(locale)[day - 1]).join(', ')}
              </SubText>
            </View>
            <I.Chevron size={18} color={theme.textMuted} />
          </RowPress>
        ))
      )}
    </ButtonSheet>
  );
}

/**
 * The fixed width of the time and its equally wide digits keep the names below one another.
 */
const styles = StyleSheet.create({
  row: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12, borderBottomWidth: 1 },
  time: { width: 56, fontSize: 16, lineHeight: 22, fontWeight: '700', fontVariant: ['tabular-nums'] },
  what: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  days: { fontSize: 13, lineHeight: 18 },
});
