import { pickName } from '@meradin/domain/catalog/localizedName';
import { coveredMonths } from '@meradin/domain/courses/courseBills';
import type { CourseEnrolment } from '@meradin/wire/courses/courses';
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useLocale, useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { SelectChip } from '../kit/controls/SelectChip';
import { FormPart } from '../kit/form/FormPart';
import { monthName } from '../kit/format/monthName';
import { I } from '../kit/icons/I';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { Note } from '../kit/settings/Note';
import { EnrolSheet } from './EnrolSheet';
import { monthToPay } from './payerBills';
import type { Courses } from './useCourses';

/** The month that is due, or the next one, and some further ahead. */
const MONTHS = 4;

/** Whose fee it is, and for which month. Those of whoever stands there come first. */
export function FeeForSheet(props: {
  courses: Pick<Courses, 'enrolments' | 'everywhere' | 'facts' | 'groups' | 'reload'>;
  courseId: string | undefined;
  payerId?: string | undefined;
  subtitle: string | undefined;
  isBusy?: boolean;
  error?: string | null;
  /** Beside the main button. */
  also?: ReactNode;
  onPick: (enrolment: CourseEnrolment, month: string) => void;
  onClose: () => void;
}) {
  const { courses, payerId, isBusy = false } = props;
  const { everywhere, facts } = courses;
  const t = useT();
  const locale = useLocale();
  const isTheirs = ({ payer_customer_id: payer, participant_customer_id: child }: CourseEnrolment) =>
    payerId !== undefined && (payer === payerId || child === payerId);
  const offered = everywhere
    .filter(({ course_item_id }) => course_item_id === props.courseId)
    .flatMap((enrolment) => {
      const month = monthToPay(enrolment, facts);
      return month ? { enrolment, month } : [];
    })
    .sort(
      ({ enrolment: one }, { enrolment: other }) =>
        Number(isTheirs(other)) - Number(isTheirs(one)) ||
        one.participant_name.localeCompare(other.participant_name),
    );
  const own = offered.filter(({ enrolment }) => isTheirs(enrolment));
  const [wanted, choose] = useState(own.length === 1 ? own[0]!.enrolment.id : null);
  const chosen = offered.find(({ enrolment }) => enrolment.id === wanted);
  const [other, setMonth] = useState<string | null>(null);
  const months = chosen ? coveredMonths(chosen.month, MONTHS) : [];
  const month = other && months.includes(other) ? other : months[0];
  const course = facts.items.get(props.courseId ?? '');
  const outletId = useTillOutlet()?.id;
  const [isNew, setNew] = useState(false);
  if (isNew && outletId) {
    return (
      <EnrolSheet
        outletId={outletId}
        courses={courses}
        paidCourseId={props.courseId}
        onClose={() => setNew(false)}
        onEnrolled={({ id }) => {
          choose(id);
          setNew(false);
          courses.reload();
        }}
      />
    );
  }
  return (
    <ModalSheet
      title={t('tagihan.for.title')}
      subtitle={props.subtitle ?? (course && pickName(course, locale))}
      width={520}
      onClose={isBusy ? undefined : props.onClose}
      footer={
        <>
          {props.also}
          {offered.length > 0 && (
            <PrimaryCta
              label={
                month ? t('tagihan.for.useTpl', { month: monthName(month, locale) }) : t('tagihan.for.use')
              }
              disabled={!chosen}
              busy={isBusy}
              onPress={() => chosen && month && props.onPick(chosen.enrolment, month)}
              style={styles.main}
            />
          )}
        </>
      }
    >
      {offered.length === 0 && <Note>{t('tagihan.for.none')}</Note>}
      <View style={[styles.chips, styles.people]}>
        {offered.map(({ enrolment }) => (
          <SelectChip
            key={enrolment.id}
            label={
              enrolment.participant_name === enrolment.payer_name
                ? enrolment.participant_name
                : `${enrolment.participant_name} (${enrolment.payer_name})`
            }
            selected={enrolment === chosen?.enrolment}
            disabled={isBusy}
            onPress={() => {
              choose(enrolment.id);
              setMonth(null);
            }}
          />
        ))}
      </View>
      <GhostButton icon={I.UserPlus} disabled={isBusy} onPress={() => setNew(true)} style={styles.enrol}>
        {t('tagihan.enrol')}
      </GhostButton>
      {chosen && (
        <FormPart label={t('tagihan.for.month')}>
          <View style={styles.chips}>
            {months.map((each) => (
              <SelectChip
                key={each}
                label={monthName(each, locale)}
                selected={each === month}
                disabled={isBusy}
                onPress={() => setMonth(each)}
              />
            ))}
          </View>
        </FormPart>
      )}
      {props.error && <Note tone="danger">{props.error}</Note>}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  main: { flex: 1 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  people: { paddingBottom: 16 },
  enrol: { marginBottom: 16 },
});
