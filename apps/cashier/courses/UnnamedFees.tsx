import type { UnnamedFee } from '@meradin/wire/courses/courses';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { nameFee } from '../api/courses/courses';
import { newClientEventId } from '../api/write/clientEventId';
import { useLocale, useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { dayLabel } from '../kit/dates/dayLabel';
import { fmtIDR } from '../kit/format/money';
import { useAttempt } from '../kit/load/useAttempt';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { FeeForSheet } from './FeeForSheet';
import type { Courses } from './useCourses';

/** Fees that were paid without saying whose they are: that family would be asked again. */
export function UnnamedFees({ courses }: { courses: Courses }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const [asked, ask] = useState<UnnamedFee | null>(null);
  return (
    <>
      {courses.unnamed.map((fee) => (
        <View key={fee.order_item_id} style={[styles.row, { backgroundColor: theme.tonesGold.bg }]}>
          <Text style={[styles.what, { color: theme.tonesGold.fg }]}>
            {t('tagihan.unnamedTpl', {
              amount: fmtIDR(fee.amount_minor),
              date: dayLabel(fee.paid_on, locale),
              about: [fee.order_number, fee.customer_name].filter(Boolean).join(', '),
            })}
          </Text>
          <GhostButton onPress={() => ask(fee)}>{t('tagihan.unnamedFor')}</GhostButton>
        </View>
      ))}
      {asked && <NameSheet fee={asked} courses={courses} onClose={() => ask(null)} />}
    </>
  );
}

function NameSheet({ fee, courses, onClose }: { fee: UnnamedFee; courses: Courses; onClose: () => void }) {
  const { busy, problem, attempt } = useAttempt();
  const eventId = useRef(newClientEventId());
  return (
    <FeeForSheet
      courses={courses}
      onClose={onClose}
      isBusy={busy}
      error={problem}
      courseId={fee.course_item_id}
      subtitle={fee.customer_name || fee.order_number}
      onPick={(enrolment, month) =>
        void attempt(async () => {
          await nameFee({
            order_item_id: fee.order_item_id,
            enrolment: enrolment.id,
            month,
            client_event_id: eventId.current,
          });
          courses.reload();
          onClose();
        })
      }
    />
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 14, borderRadius: 16 },
  what: { flex: 1, minWidth: 0, fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
