import { shortName } from '@meradin/domain/text/shortName';
import type { PunchKind } from '@meradin/wire/hr/attendance';
import type { Employee } from '@meradin/wire/hr/employees';
import type { ReviewItem } from '@meradin/wire/hr/hours';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { postCorrection, resolveReport } from '../../api/hr/office';
import { errorStatus } from '../../api/http/errors';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { heldStill } from '../../kit/form/heldStill';
import { useOneWrite } from '../../kit/load/useOneWrite';
import { Photo } from '../../kit/Photo';
import { PadPane } from '../../kit/pad/PadPane';
import { ProblemText } from '../../kit/text/ProblemText';
import { SubText, Text } from '../../kit/text/Text';
import { useToast } from '../../kit/toast/useToast';
import { KindChoice, kindsBeside } from '../clock/KindChoice';
import { People } from '../clock/NameSheet';
import { useHours } from '../useHours';
import { isReason, REASONS, type Reason, ReasonChips, SEEN_REASONS } from './ReasonChips';
import { missingEnd, reviewSentence, saveLabel } from './reviewTexts';
import { checkTyped, dayText, NO_TIME, TimeField, TimeKeys, type TypedTime, useTimeEntry } from './TimeForm';
import { dateAt, digitsAt, type TimeToSet } from './typedTime';
import { wallClock } from './wallClock';

type Step = 'first' | 'retime';

/** The punch whose time somebody types. */
function kindAskedFor(item: ReviewItem, chosen: PunchKind | null): PunchKind {
  if (item.kind === 'forgot_out') return 'out';
  if (item.kind === 'out_without_in') return 'in';
  return item.kind === 'half_break' ? missingEnd(item) : (chosen ?? 'in');
}

interface Answered {
  item: ReviewItem;
  onSend: (item: ReviewItem) => void;
  onSettledElsewhere: (item: ReviewItem) => void;
  onDone: () => void;
}

/** Sends the answer to a question, with the reason that was given for it. */
function useAnswer({ item, onSend, onSettledElsewhere, onDone }: Answered, reason: string) {
  const t = useT();
  const toast = useToast();
  const { isFixed, isBusy, error, send } = useOneWrite(null);
  const isTooLate = useRef(false);
  const run = (write: (client_event_id: string) => Promise<void>) => {
    const settle = async (client_event_id: string) => {
      onSend(item);
      try {
        await write(client_event_id);
        isTooLate.current = false;
      } catch (failure) {
        // Somebody else was first.
        if (errorStatus(failure) !== 409) throw failure;
        isTooLate.current = true;
      }
    };
    return send(settle, null, () => {
      if (isTooLate.current) onSettledElsewhere(item);
      else toast.show(t('hr.settled'), { tone: 'success' });
      onDone();
    });
  };
  return {
    isFixed,
    isBusy,
    error,
    correct: (body: Partial<Parameters<typeof postCorrection>[0]>) =>
      run((client_event_id) => postCorrection({ client_event_id, kind: 'void', reason, ...body })),
    resolve: (decision: 'accept' | 'reject', more = {}) =>
      run((client_event_id) => resolveReport(item.id, { client_event_id, decision, reason, ...more })),
  };
}

/** One question about somebody's hours, and the button that answers it. */
export function SettlePane(
  props: Answered & { outletId: string; offsetMin: number; people: readonly Employee[] },
) {
  const { item, outletId, offsetMin } = props;
  const t = useT();
  const hours = useHours();
  const locale = useLocale();
  const [step, setStep] = useState<Step>('first');
  // What somebody reports is mostly right.
  const [typed, setTyped] = useState<TypedTime>(() =>
    item.kind === 'report' ? { digits: digitsAt(item.at, offsetMin), date: null, isFound: true } : NO_TIME,
  );
  const [personId, setPersonId] = useState<string | null>(null);
  const [kind, setKind] = useState(item.punch_kind);
  const isSeen = item.kind === 'time_gap_review' && step === 'first';
  const [reason, setReason] = useState<Reason>({ id: isSeen ? 'checked' : 'forgot', text: '' });

  const name = item.name ? shortName(item.name) : '';
  const isReport = item.kind === 'report';
  const isHalfBreak = item.kind === 'half_break';
  const setsTime =
    ['forgot_out', 'out_without_in', 'half_break', 'report'].includes(item.kind) || step === 'retime';
  const setKindOf = kindAskedFor(item, kind);
  const isOfBreak = setKindOf !== 'in' && setKindOf !== 'out';
  const set: TimeToSet = {
    kind: setKindOf,
    ownDate: item.date,
    offsetMin,
    other: isHalfBreak ? item.at : isReport || isOfBreak ? null : setKindOf === 'out' ? item.in : item.out,
    work: isOfBreak && !isReport ? item : undefined,
  };
  const time = checkTyped(set, typed);
  const entry = useTimeEntry(set, typed, setTyped);
  const isFace = item.kind === 'delete_face';
  const said = isFace
    ? t('hr.report.about.delete_face')
    : reason.id === 'other'
      ? reason.text.trim()
      : t(`hr.reason.${reason.id}`);
  const { isFixed, isBusy, error, correct, resolve } = useAnswer(props, said);

  const save = () => {
    if (isFace) return resolve('accept');
    if (item.kind === 'unmatched') {
      return correct({ kind: 'assign', punch_id: item.id, employee_id: personId ?? '' });
    }
    if (isSeen) return correct({ kind: 'acknowledge', punch_id: item.id, flag: 'time_gap_review' });
    if (time.at === null) return;
    if (isReport) return resolve('accept', { punch_kind: kind, at: time.at });
    if (step === 'retime') return correct({ kind: 'retime', punch_id: item.id, at: time.at });
    return correct({
      kind: 'add',
      punch_id: item.id,
      employee_id: item.employee_id ?? '',
      outlet_id: outletId,
      punch_kind: setKindOf,
      at: time.at,
    });
  };
  /** The second way out, for what isn't so. */
  const others: Partial<Record<ReviewItem['kind'], { label: string; go: () => unknown }>> = {
    delete_face: { label: t('hr.review.reject'), go: () => resolve('reject') },
    report: { label: t('hr.review.reject'), go: () => resolve('reject') },
    unmatched: { label: t('hr.review.void'), go: () => correct({ kind: 'void', punch_id: item.id }) },
    out_without_in: {
      label: t('hr.review.leave'),
      go: () => correct({ kind: 'acknowledge', punch_id: item.id, flag: 'out_without_in' }),
    },
    half_break: {
      label: t(item.punch_kind === 'break_start' ? 'hr.review.leftInBreak' : 'hr.review.hadNoBreak'),
      go: () => correct({ kind: 'acknowledge', punch_id: item.id, flag: 'half_break' }),
    },
    ...(step === 'first' && {
      time_gap_review: {
        label: t('hr.review.retime'),
        go() {
          setTyped({ digits: digitsAt(item.at, offsetMin), date: item.date, isFound: true });
          setReason({ id: 'wrong', text: '' });
          setStep('retime');
        },
      },
    }),
  };
  const other = others[item.kind];
  const isReady =
    isReason(reason) &&
    (item.kind !== 'unmatched' || personId !== null) &&
    (!isReport || kind !== null) &&
    (!setsTime || time.at !== null);
  const minutes = time.at !== null ? time.minutes : null;
  const label =
    setsTime && time.at !== null
      ? minutes === null
        ? // The day, too: what somebody reports may be of another than the one it was sent on.
          t('hr.review.saveTpl', {
            time: `${dayText(dateAt(time.at, offsetMin), locale)} ${wallClock(offsetMin, locale)(time.at)}`,
          })
        : saveLabel(setKindOf, hours(minutes), t)
      : t(isSeen ? 'hr.review.keep' : isFace ? 'hr.review.erase' : 'common.save');
  return (
    <PadPane
      isPage
      keys={
        setsTime && (
          <View style={isFixed && heldStill}>
            <TimeKeys entry={entry} />
          </View>
        )
      }
      below={
        <View style={[styles.form, isFixed && heldStill]}>
          {!isFace && (
            <ReasonChips offered={isSeen ? SEEN_REASONS : REASONS} reason={reason} onChange={setReason} />
          )}
          <ProblemText>{error}</ProblemText>
        </View>
      }
      foot={
        <View style={styles.buttons}>
          {other && (
            <GhostButton disabled={isBusy || isFixed} onPress={() => void other.go()}>
              {other.label}
            </GhostButton>
          )}
          <PrimaryCta
            label={label}
            onPress={() => void save()}
            busy={isBusy}
            disabled={!isReady}
            tone={isFace ? 'danger' : 'brand'}
            style={styles.save}
          />
        </View>
      }
    >
      <Text role="heading" style={styles.title}>
        {t(`hr.ask.${step === 'retime' ? 'retime' : isHalfBreak ? missingEnd(item) : item.kind}`, { name })}
      </Text>
      <About item={item} offsetMin={offsetMin} />
      <View style={[styles.form, isFixed && heldStill]}>
        {item.kind === 'unmatched' && (
          <People
            people={props.people.map((one) => ({
              id: one.id,
              name: one.name,
              nickname: '',
              has_face: true,
            }))}
            chosenId={personId}
            onPick={setPersonId}
          />
        )}
        {isReport && <KindChoice kinds={kindsBeside(item.punch_kind)} value={kind} onChange={setKind} />}
        {setsTime && <TimeField label={t(`hr.kind.${setKindOf}`)} entry={entry} />}
      </View>
    </PadPane>
  );
}

/** Who it is about, and what is known of that day. */
function About({ item, offsetMin }: { item: ReviewItem; offsetMin: number }) {
  const t = useT();
  const locale = useLocale();
  return (
    <View style={styles.about}>
      {item.photo_url && (
        <Photo
          uri={item.photo_url}
          fit="cover"
          style={item.kind === 'unmatched' ? styles.large : styles.photo}
        />
      )}
      <View style={styles.facts}>
        <Text style={styles.fact}>{reviewSentence(item, t, wallClock(offsetMin, locale)).sub}</Text>
        <SubText>{dayText(item.date, locale)}</SubText>
        {item.note && <SubText>“{item.note}”</SubText>}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: 10 },
  title: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  about: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 14 },
  photo: { width: 64, height: 64, borderRadius: 16 },
  large: { width: 150, height: 190, borderRadius: 18 },
  facts: { flex: 1, minWidth: 140, gap: 2 },
  fact: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  buttons: { flexDirection: 'row', gap: 8 },
  save: { flex: 1 },
});
