/*
 * Asks one question about a punch or a report and sends the answer. The question picks an entry
 * from a table of answers, which says whether a time is typed, what the main button sends and what
 * the second one does. Each request goes through useAnswer, which adds the client_event_id and the
 * reason, and treats a conflict as settled by somebody else. One answer sends nothing: on a
 * doubtful time, the second button turns the question into retime, and the same pane then takes a
 * new time.
 */
import { shortName } from '@meradin/domain/text/shortName';
import type { Employee } from '@meradin/wire/hr/employees';
import type { NewCorrection, ReviewItem } from '@meradin/wire/hr/hours';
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
import { isReason, REASONS, type Reason, ReasonChips, reasonText, SEEN_REASONS } from './ReasonChips';
import { missingEnd, reviewSentence, saveLabel } from './reviewTexts';
import { checkTyped, dayText, NO_TIME, TimeField, TimeKeys, type TypedTime, useTimeEntry } from './TimeForm';
import { dateAt, digitsAt, punchAsked } from './typedTime';
import { wallClock } from './wallClock';

/** What is asked. A time that looks wrong is typed anew once somebody says that it is. */
type Question = ReviewItem['kind'] | 'retime';

/** The button that answers a question, and the second way out, for what isn't so. */
interface Answer {
  /**
   * Gives way to a label with the time as soon as a valid one is typed; without either, the button
   * just says save.
   */
  label?: string;
  /** With a time that is typed. */
  isTimed?: boolean;
  /**
   * For what has to be chosen besides reason and time, such as a person. Left out, it counts as
   * ready.
   */
  isReady?: boolean;
  save: () => unknown;
  other?: { label: string; go: () => unknown };
}

/**
 * onSend comes before each write. After a success or a conflict onDone follows, with
 * onSettledElsewhere ahead of it for a conflict. After another failure neither of them is called,
 * and the pane stays with its error.
 */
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
  // A ref, since the callback that reads it belongs to the render in which the button was pressed
  // and would see an old state value.
  const isTooLate = useRef(false);
  const run = (write: (client_event_id: string) => Promise<void>) => {
    const settle = async (client_event_id: string) => {
      onSend(item);
      try {
        await write(client_event_id);
        // Clears what an earlier conflict may have left, so that this success gets its toast.
        isTooLate.current = false;
      } catch (failure) {
        // Somebody else was first.
        if (errorStatus(failure) !== 409) throw failure;
        // The conflict ends here without a throw, so that send takes the write as done and goes on
        // to its callback.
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
    // Each correction names the punch in question. For an added punch that is the one whose
    // counterpart is missing, not the new one.
    correct: (change: Omit<NewCorrection, 'client_event_id' | 'punch_id' | 'reason'>) =>
      run((client_event_id) => postCorrection({ client_event_id, punch_id: item.id, reason, ...change })),
    // Here item.id is that of the report. A rejection sends no more than the decision and the
    // reason.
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
  // The item is read for this and the states below when the pane mounts. A pane that gets another
  // item without mounting anew would keep the old question, time and reason.
  const [question, ask] = useState<Question>(item.kind);
  // What somebody reports is mostly right.
  const [typed, setTyped] = useState<TypedTime>(() =>
    item.kind === 'report' ? { digits: digitsAt(item.at, offsetMin), date: null, isFound: true } : NO_TIME,
  );
  const [personId, setPersonId] = useState<string | null>(null);
  // May be null for a report; the button then waits until a kind is chosen.
  const [kind, setKind] = useState(item.punch_kind);
  const isSeen = question === 'time_gap_review';
  // Has to be one of the chips on offer: checked exists for a doubtful time alone, forgot for the
  // others.
  const [reason, setReason] = useState<Reason>({ id: isSeen ? 'checked' : 'forgot', text: '' });

  // The fallback in only gives the time something to be checked against while no kind is chosen. A
  // report sends kind itself, so the fallback doesn't reach the request.
  const set = { ...punchAsked(item, kind ?? 'in'), ownDate: item.date, offsetMin };
  const time = checkTyped(set, typed);
  const entry = useTimeEntry(set, typed, setTyped);
  const isFace = question === 'delete_face';
  // Erasing a face shows no chips, so a fixed text goes out as its reason. The untouched forgot in
  // the state still satisfies isReason and keeps the button enabled.
  const said = isFace ? t('hr.report.about.delete_face') : reasonText(reason, t);
  const { isFixed, isBusy, error, correct, resolve } = useAnswer(props, said);

  // Shared by the three questions about a missing punch. It sends set.kind, the kind that is
  // missing, not that of the punch at hand. All three are timed, so the button is disabled while
  // time.at is null.
  const add = () =>
    correct({
      kind: 'add',
      employee_id: item.employee_id ?? '',
      outlet_id: outletId,
      punch_kind: set.kind,
      at: time.at!,
    });
  // The flag says which question is settled; the punch may have raised another.
  const acknowledge = (flag: NewCorrection['flag']) => correct({ kind: 'acknowledge', flag });
  const reject = { label: t('hr.review.reject'), go: () => resolve('reject') };
  // Typed as a full record, so that a new kind of question doesn't compile without its answer. It
  // is built on each render, so the closures see the current time, kind and person.
  const answers: Record<Question, Answer> = {
    delete_face: { label: t('hr.review.erase'), save: () => resolve('accept'), other: reject },
    report: {
      isTimed: true,
      isReady: kind !== null,
      save: () => resolve('accept', { punch_kind: kind, at: time.at }),
      other: reject,
    },
    unmatched: {
      isReady: personId !== null,
      // Without a person isReady is false, and the main button can't be pressed.
      save: () => correct({ kind: 'assign', employee_id: personId ?? '' }),
      other: { label: t('hr.review.void'), go: () => correct({ kind: 'void' }) },
    },
    forgot_out: { isTimed: true, save: add },
    out_without_in: {
      isTimed: true,
      save: add,
      other: { label: t('hr.review.leave'), go: () => acknowledge('out_without_in') },
    },
    half_break: {
      isTimed: true,
      save: add,
      other: {
        label: t(item.punch_kind === 'break_start' ? 'hr.review.leftInBreak' : 'hr.review.hadNoBreak'),
        go: () => acknowledge('half_break'),
      },
    },
    time_gap_review: {
      label: t('hr.review.keep'),
      save: () => acknowledge('time_gap_review'),
      other: {
        label: t('hr.review.retime'),
        go() {
          // Starts from the recorded time on the item's own day. The first digit typed replaces it
          // whole, as isFound is set.
          setTyped({ digits: digitsAt(item.at, offsetMin), date: item.date, isFound: true });
          // Leaving the first question swaps the chips to REASONS, which has no checked; kept, it
          // would stay valid with no chip selected.
          setReason({ id: 'wrong', text: '' });
          // From here on isSeen is false, and the retime entry takes over the keys, the label and
          // the save. It has no second button, so the pane doesn't lead back.
          ask('retime');
        },
      },
    },
    retime: { isTimed: true, save: () => correct({ kind: 'retime', at: time.at! }) },
  };
  const { isTimed, isReady = true, save, other, label = t('common.save') } = answers[question];
  // False without a valid time, which lets the plain label through. A time with minutes gets the
  // label that tells the hours; one without gets day and time, such as 10:07Z at offset 420 as Jum
  // 1 Jan 17.07.
  const timeLabel =
    time.at !== null &&
    (time.minutes === null
      ? // The day, too: what somebody reports may be of another than the one it was sent on.
        t('hr.review.saveTpl', {
          time: `${dayText(dateAt(time.at, offsetMin), locale)} ${wallClock(offsetMin, locale)(time.at)}`,
        })
      : saveLabel(set.kind, hours(time.minutes), t));
  // While isFixed is set, the second button is disabled along with the fields, but the main one
  // isn't, so that the same answer can be sent again.
  return (
    <PadPane
      isPage
      keys={
        isTimed && (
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
            label={timeLabel || label}
            onPress={() => void save()}
            busy={isBusy}
            disabled={!isReason(reason) || !isReady || (isTimed && time.at === null)}
            tone={isFace ? 'danger' : 'brand'}
            style={styles.save}
          />
        </View>
      }
    >
      <Text role="heading" style={styles.title}>
        {t(`hr.ask.${question === 'half_break' ? missingEnd(item) : question}`, {
          name: item.name ? shortName(item.name) : '',
        })}
      </Text>
      <About item={item} offsetMin={offsetMin} />
      <View style={[styles.form, isFixed && heldStill]}>
        {question === 'unmatched' && (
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
        {question === 'report' && (
          <KindChoice kinds={kindsBeside(item.punch_kind)} value={kind} onChange={setKind} />
        )}
        {isTimed && <TimeField label={t(`hr.kind.${set.kind}`)} entry={entry} />}
      </View>
    </PadPane>
  );
}

/** Who it is about, and what is known of that day. */
function About({ item, offsetMin }: { item: ReviewItem; offsetMin: number }) {
  const t = useT();
  const locale = useLocale();
  // For an unmatched punch the photo is shown large, as a person has to be picked to go with it.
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
