import { pickName } from '@meradin/domain/catalog/localizedName';
import { monthOf, monthsAfter } from '@meradin/domain/courses/courseBills';
import { feeCharge } from '@meradin/domain/courses/feeCharge';
import type { CourseEnrolment } from '@meradin/wire/courses/courses';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { enrolInCourse } from '../api/courses/courses';
import { ApiError } from '../api/http/apiError';
import { apiErrorCode } from '../api/http/errors';
import { translateApiError } from '../api/http/translateApiError';
import { newClientEventId } from '../api/write/clientEventId';
import { isRefusal } from '../api/write/refusal';
import { CustomerPicker } from '../customers/picker/CustomerPicker';
import { useLocale, useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { SelectChip } from '../kit/controls/SelectChip';
import { FormPart } from '../kit/form/FormPart';
import { heldStill } from '../kit/form/heldStill';
import { TextField } from '../kit/form/TextField';
import { fmtIDR } from '../kit/format/money';
import { monthName } from '../kit/format/monthName';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { Note } from '../kit/settings/Note';
import { ToggleRow } from '../kit/settings/ToggleRow';
import { useToast } from '../kit/toast/useToast';
import { useMemberSettings } from '../membership/members/useMemberSettings';
import { useStore } from '../platform/createStore';
import { GroupChips } from './GroupChips';
import { openBills } from './payerBills';
import { payRoad } from './payRoad';
import type { Courses } from './useCourses';

interface Choice {
  courseId: string;
  /** Null: all groups. Undefined: nobody has said it yet. */
  groupId?: string | null | undefined;
  month: string;
  /** What the server said of it where the course is full. */
  full?: string;
}

/** Somebody begins a course: who pays, who comes, when, and from which month on. */
export function EnrolSheet(props: {
  outletId: string;
  courses: Pick<Courses, 'everywhere' | 'facts' | 'groups'>;
  /** Its fee lies before the till already: nothing more is to be paid here. */
  paidCourseId?: string | undefined;
  onEnrolled: (enrolment: CourseEnrolment) => void;
  onClose: () => void;
}) {
  const { outletId, paidCourseId } = props;
  const { everywhere, facts, groups } = props.courses;
  const t = useT();
  const locale = useLocale();
  const toTill = useStore(payRoad);
  const toast = useToast();
  const courses = [...facts.items.values()].filter(
    ({ id, member, archived_at }) =>
      member?.billing === 'monthly_due' && !archived_at && (!paidCourseId || id === paidCourseId),
  );
  const months = [0, 1, 2].map((by) => monthsAfter(monthOf(facts.today), by));
  const [payer, setPayer] = useState<{ id: string; name: string } | null>(null);
  const [child, setChild] = useState('');
  const [{ courseId, groupId, month, full }, setChoice] = useState<Choice>({
    courseId: courses.length === 1 ? courses[0]!.id : '',
    month: months[0]!,
  });
  const choose = (change: Partial<Choice>) => setChoice((now) => ({ ...now, full: undefined, ...change }));
  const own = groups.filter(({ course_item_id }) => course_item_id === courseId);
  const lacks = !courseId
    ? 'tagihan.pickCourse'
    : own.length > 1 && groupId === undefined && 'tagihan.pickGroup';
  const chosenFee = facts.items.get(useMemberSettings(outletId)?.kursus_registration_item_id ?? '');
  // A school that wants none takes it off its menu.
  const fee = paidCourseId || chosenFee?.archived_at ? undefined : chosenFee;
  const registered = fee ? [{ courseId: fee.id, price: fee.unit_price_minor }] : [];
  const feeText = fmtIDR(feeCharge(registered, facts.taxes));
  /** Of this sheet: sent twice, it enrols once. */
  const id = useRef(newClientEventId());
  const takesPart = everywhere.some(
    ({ id: enrolmentId, payer_customer_id, participant_name, first_month, stop_month }) =>
      enrolmentId !== id.current &&
      payer_customer_id === payer?.id &&
      participant_name === (child.trim() || payer.name) &&
      // Who had changed their mind before the first lesson may not have registered at all.
      (!stop_month || (stop_month > months[0]! && stop_month > first_month)),
  );
  const [saidFee, setPaysFee] = useState<boolean | null>(null);
  // Whoever has a course already has registered, unless the cashier says otherwise.
  const paysFee = saidFee ?? !takesPart;
  const registration = paysFee ? fee : undefined;
  const [error, setError] = useState<string | null>(null);
  const [busy, setBusy] = useState<'pay' | 'later' | null>(null);
  /** Without an answer nobody knows whether it was done: only the very same may be sent again. */
  const [isUncertain, setUncertain] = useState(false);
  /** Its answer is about what was sent, and not about what is chosen meanwhile. */
  const isFixed = busy !== null || isUncertain;
  if (!payer && courses.length === 0) {
    return (
      <ModalSheet title={t('tagihan.enrol')} onClose={props.onClose}>
        <Note>{t('tagihan.noCourses')}</Note>
      </ModalSheet>
    );
  }
  if (!payer) {
    return (
      <ModalSheet title={t('tagihan.whoPays')} subtitle={t('tagihan.enrol')} onClose={props.onClose}>
        <CustomerPicker hidePoints onPick={setPayer} />
      </ModalSheet>
    );
  }
  const send = async (when: 'pay' | 'later') => {
    setBusy(when);
    setError(null);
    try {
      const enrolment = await enrolInCourse({
        id: id.current,
        outlet_id: outletId,
        course_item_id: courseId,
        customer_id: payer.id,
        ...(child.trim() && { participant_name: child.trim() }),
        template_id: groupId ?? null,
        start_month: month,
        ...(full && { confirm_over: true }),
      });
      props.onEnrolled(enrolment);
      if (when === 'later') {
        // Only months fall due by themselves.
        if (registration)
          toast.show(
            t('tagihan.registrationLaterTpl', { amount: feeText, item: pickName(registration, locale) }),
            { tone: 'warn', wrap: true, kind: 'mustAct' },
          );
        return;
      }
      const [first] = openBills(enrolment, facts);
      if (toTill?.(payer, first ? [first] : [], { registration })) toast.show(t('till.putAside'));
    } catch (failure) {
      if (apiErrorCode(failure) === 'kursus_slot_full') {
        const { live = 0, capacity = 0 } = (failure instanceof ApiError && failure.body) || {};
        choose({ full: t('tagihan.fullTpl', { live: Number(live), capacity: Number(capacity) }) });
      } else setError(translateApiError(failure, t));
      setUncertain(!isRefusal(failure));
      setBusy(null);
    }
  };
  // What lies further ahead can't be paid yet.
  const price = !paidCourseId && month <= months[1]! ? (facts.items.get(courseId)?.unit_price_minor ?? 0) : 0;
  const toPay = lacks ? 0 : feeCharge([{ courseId, price }, ...(paysFee ? registered : [])], facts.taxes);
  return (
    <ModalSheet
      title={t('tagihan.enrol')}
      subtitle={payer.name}
      width={560}
      onBack={isFixed ? undefined : () => setPayer(null)}
      onClose={busy ? undefined : props.onClose}
      notice={error ? <Note tone="danger">{error}</Note> : full && <Note tone="gold">{full}</Note>}
      footer={
        <>
          {toPay > 0 && (
            <GhostButton disabled={busy !== null} onPress={() => void send('later')}>
              {t('tagihan.enrolOnly')}
            </GhostButton>
          )}
          <PrimaryCta
            label={t(lacks || (full ? 'tagihan.enrolAnyway' : 'tagihan.enrolAndPay'))}
            amount={toPay || undefined}
            inactive={!!lacks}
            busy={busy === 'pay' || (busy === 'later' && toPay === 0)}
            disabled={busy !== null || !toTill}
            onPress={() => !lacks && void send(toPay > 0 ? 'pay' : 'later')}
            style={styles.main}
          />
        </>
      }
    >
      <View style={isFixed && heldStill}>
        <FormPart label={t('tagihan.child')} hint={t('tagihan.childHint')}>
          <TextField
            value={child}
            onChangeText={setChild}
            maxLength={200}
            editable={!isFixed}
            autoCapitalize="words"
            accessibilityLabel={t('tagihan.child')}
          />
        </FormPart>
        <FormPart label={t('tagihan.course')}>
          <View style={styles.chips}>
            {courses.map((item) => (
              <SelectChip
                key={item.id}
                label={pickName(item, locale)}
                selected={item.id === courseId}
                onPress={() => choose({ courseId: item.id, groupId: undefined })}
              />
            ))}
          </View>
        </FormPart>
        {own.length > 1 && (
          <FormPart label={t('tagihan.group')}>
            <GroupChips groups={own} value={groupId} onChange={(chosen) => choose({ groupId: chosen })} />
          </FormPart>
        )}
        <FormPart label={t('tagihan.from')}>
          <View style={styles.chips}>
            {months.map((each) => (
              <SelectChip
                key={each}
                label={monthName(each, locale)}
                selected={each === month}
                onPress={() => choose({ month: each })}
              />
            ))}
          </View>
        </FormPart>
        {fee && (
          <ToggleRow
            label={t('tagihan.registration')}
            desc={feeText}
            value={paysFee}
            onChange={setPaysFee}
            last
          />
        )}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  main: { flex: 1 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
