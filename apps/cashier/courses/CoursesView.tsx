import { monthOf } from '@meradin/domain/courses/courseBills';
import { addDays } from '@meradin/domain/schedule/businessDay';
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { remindPayers } from '../api/courses/courses';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useSendsWhatsApp } from '../api/session/me';
import { useLocale, useT } from '../i18n/I18nProvider';
import { ChipRow } from '../kit/controls/ChipRow';
import { FilterChip } from '../kit/controls/FilterChip';
import { GhostButton } from '../kit/controls/GhostButton';
import { monthName } from '../kit/format/monthName';
import { I } from '../kit/icons/I';
import { useAttempt } from '../kit/load/useAttempt';
import { PhonePage } from '../kit/phone/PhonePage';
import { SkeletonRows } from '../kit/settings/SkeletonRows';
import { Tray } from '../kit/Tray';
import { Rupiah } from '../kit/text/Rupiah';
import { SubText } from '../kit/text/Text';
import { useToast } from '../kit/toast/useToast';
import { useStore } from '../platform/createStore';
import { useCan } from '../session/permissions/useCan';
import { EnrolSheet } from './EnrolSheet';
import { PayerPane } from './PayerPane';
import { PayerRow } from './PayerRow';
import type { Payer } from './payerBills';
import { requestedPayer } from './payRoad';
import { UnnamedFees } from './UnnamedFees';
import { useCourses } from './useCourses';

/** Narrower, a family opens as a page. */
const BESIDE_FROM = 760;
const ROOMY_FROM = 1200;
const FILTERS = ['all', 'late', 'week'] as const;
const WEEK_DAYS = 6;

/** What families owe for their courses: who is late first, and everything of one of them beside it. */
export function CoursesView() {
  const t = useT();
  const locale = useLocale();
  const toast = useToast();
  const outlet = useTillOutlet();
  const { width } = useWindowDimensions();
  const isBeside = width >= BESIDE_FROM;
  const courses = useCourses();
  const mayAdjust = useCan('kursus.billing.adjust');
  const sendsWhatsApp = useSendsWhatsApp();
  const mayRemind = useCan('tagihan.reminder.send') && sendsWhatsApp;
  const [filter, setFilter] = useState<(typeof FILTERS)[number]>('all');
  const [openId, open] = useState<string | null>(null);
  const asked = useStore(requestedPayer);
  useEffect(() => {
    if (!asked) return;
    setFilter('all');
    open(asked);
    requestedPayer.set(null);
  }, [asked]);
  const [isEnrolling, setEnrolling] = useState(false);
  const { busy, attempt } = useAttempt({ inToast: true });

  const { payers, facts } = courses;
  const lastOfWeek = addDays(facts.today, WEEK_DAYS);
  const isIn: Record<(typeof FILTERS)[number], (payer: Payer) => boolean> = {
    all: () => true,
    late: ({ daysLate }) => daysLate > 0,
    week: ({ daysLate, dueSoon }) => daysLate === 0 && dueSoon !== null && dueSoon <= lastOfWeek,
  };
  const listed = payers.filter(isIn[filter]);
  const shown = payers.find(({ id }) => id === openId) ?? (isBeside ? listed[0] : undefined);
  const unpaid = payers.reduce((sum, { owed }) => sum + owed, 0);
  const late = payers.filter(isIn.late);

  const month = monthOf(facts.today);
  const off = courses.enrolments
    .filter(({ skipped_months }) => skipped_months.includes(month))
    .map(({ participant_name }) => participant_name);

  const remind = async (ids: string[]) => {
    if (!outlet) return;
    await attempt(async () => {
      const { sent, without_phone, is_kept } = await remindPayers(outlet.id, ids);
      // Another till may have taken their money a moment ago.
      const none = t(without_phone.length > 0 ? 'tagihan.noPhone' : 'tagihan.settled');
      const reminded = is_kept ? t('kept.sample') : t('tagihan.remindedTpl', { n: sent.length });
      const isWell = sent.length > 0 && without_phone.length === 0 && !is_kept;
      toast.show(sent.length > 0 ? reminded : none, { tone: isWell ? 'success' : 'warn', wrap: true });
      courses.reload();
    });
  };

  const pane = shown && (
    <PayerPane
      key={shown.id}
      payer={shown}
      courses={courses}
      isPage={!isBeside}
      onRemind={mayRemind && shown.owed > 0 ? () => void remind([shown.id]) : undefined}
      isBusy={busy}
      onPay={() => open(null)}
    />
  );
  return (
    <View style={styles.view}>
      <Tray
        isPadded
        style={isBeside && { flexGrow: 0, flexShrink: 0, flexBasis: width >= ROOMY_FROM ? 480 : 330 }}
      >
        <ScrollView contentContainerStyle={styles.list}>
          <SubText style={styles.label}>{t('tagihan.unpaid')}</SubText>
          <View style={styles.top}>
            <Rupiah amount={unpaid} style={styles.unpaid} />
            {mayRemind && late.length > 0 && (
              <GhostButton disabled={busy} onPress={() => void remind(late.map(({ id }) => id))}>
                {t('tagihan.remindAllTpl', { n: late.length })}
              </GhostButton>
            )}
          </View>
          <ChipRow>
            {FILTERS.map((each) => (
              <FilterChip
                key={each}
                label={t(`tagihan.filter.${each}`)}
                count={payers.filter(isIn[each]).length}
                active={each === filter}
                onPress={() => setFilter(each)}
              />
            ))}
          </ChipRow>
          {mayAdjust && <UnnamedFees courses={courses} />}
          {courses.isKnown ? (
            listed.map((payer) => (
              <PayerRow
                key={payer.id}
                payer={payer}
                isChosen={isBeside && payer === shown}
                onOpen={() => open(payer.id)}
              />
            ))
          ) : (
            <SkeletonRows />
          )}
          {courses.isKnown && payers.length === 0 && (
            <SubText style={styles.none}>{t('tagihan.none')}</SubText>
          )}
          {off.length > 0 && (
            <SubText style={styles.off}>
              {t('tagihan.offTpl', { month: monthName(month, locale), names: off.join(', ') })}
            </SubText>
          )}
          <GhostButton icon={I.UserPlus} onPress={() => setEnrolling(true)}>
            {t('tagihan.enrol')}
          </GhostButton>
        </ScrollView>
      </Tray>
      {isBeside ? (
        pane
      ) : (
        <PhonePage open={shown !== undefined} title={shown?.name ?? ''} onClose={() => open(null)}>
          {pane}
        </PhonePage>
      )}
      {isEnrolling && outlet && (
        <EnrolSheet
          outletId={outlet.id}
          courses={courses}
          onClose={() => setEnrolling(false)}
          onEnrolled={({ payer_customer_id }) => {
            setEnrolling(false);
            setFilter('all');
            open(payer_customer_id);
            courses.reload();
          }}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  view: { flex: 1, flexDirection: 'row', minHeight: 0 },
  list: { gap: 8, paddingBottom: 24 },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  top: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 8,
  },
  unpaid: { fontSize: 36, lineHeight: 44, fontWeight: '700', letterSpacing: -1 },
  off: { paddingHorizontal: 14, paddingVertical: 8, fontSize: 13, lineHeight: 18, fontWeight: '500' },
  none: { paddingVertical: 24, fontSize: 15, lineHeight: 21, textAlign: 'center' },
});
