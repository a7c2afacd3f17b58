/*
 * Shows the chosen entry of the queue with the people who work today, and calls that customer to
 * one of them. Each person's note and the preselected tile come from the queue times, which are
 * read again on each render, so they move along with the clock and the other chairs. A press on
 * the main button calls through the server first and opens the ticket afterwards, unless the
 * answer says that the entry was dealt with elsewhere. The customer can also be taken off the
 * queue here as gone or as a no-show.
 */
import { pad2, type QueueEntry } from '@meradin/domain/service/queue';
import {
  appointmentWithin,
  beginsAt,
  serviceMinutes,
  servingStates,
  suggestStaff,
} from '@meradin/domain/service/queueTimes';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { callFromQueue, endWait } from '../../api/service/serviceQueue';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { IconButton } from '../../kit/controls/IconButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { clockAt } from '../../kit/format/clock';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { PersonTile } from '../people/PersonTile';
import { type ServicePerson, useServiceStaff } from '../people/useServiceStaff';
import { elsewhereText } from './elsewhereText';
import { useQueueTexts } from './queueTexts';
import type { Waiting } from './useWaiting';

/** Opens the ticket of whoever was called. */
export type OpenTicket = (entry: QueueEntry, person: ServicePerson | null) => void;

/** Calls the chosen one to a chair: customer and person are chosen already. */
export function CallPane({ waiting, onOpen }: { waiting: Waiting; onOpen: OpenTicket }) {
  // Without times nothing is drawn, and `Calling` relies on that wherever it writes `times!`. The
  // key mounts it afresh for each entry, so a person picked for one customer isn't carried over to
  // the next.
  const { chosen } = waiting;
  return chosen && waiting.times ? (
    <Calling key={chosen.id} entry={chosen} waiting={waiting} onOpen={onOpen} />
  ) : null;
}

function Calling({
  entry,
  waiting: { times },
  onOpen,
}: {
  entry: QueueEntry;
  waiting: Waiting;
  onOpen: OpenTicket;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const locale = useLocale();
  const outletId = useTillPairing()?.outletId ?? '';
  const texts = useQueueTexts(times!.nowMs);
  const { working } = useServiceStaff();
  // Null means that nobody was picked by hand and the suggestion stands. After a press the pick
  // holds, even when the suggestion changes.
  const [picked, pick] = useState<string | null>(null);
  const { busy, attempt } = useAttempt({ failedKey: 'queue.failed', inToast: true });
  const [showsMore, setShowsMore] = useState(false);
  const states = servingStates(times!);
  // Whoever the entry was already called to comes before a computed suggestion.
  const suggested = entry.called_staff_id ?? suggestStaff(entry, times!);
  const staffId = picked ?? suggested;
  // Looked up among those working today. An id that isn't there gives null: no tile is chosen, the
  // button names nobody, and the call goes out without a person.
  const person = working.find(({ id }) => id === staffId) ?? null;
  // They were called before: only their ticket is missing.
  const isCalled = entry.status === 'called';
  // How long the wanted services take, in minutes, while the other times are in milliseconds;
  // hence the `* 60_000` further down. Busy until 10:00 with 30 minutes of work gives 10:30 as the
  // `end` in the warning.
  const { minutes } = serviceMinutes(entry.wanted_item_ids, times!);
  /** Whoever expects them before this work would be done. */
  const expectedBy = (id: string) =>
    appointmentWithin(times!, id, { startMs: states.get(id)!.busyUntilMs, minutes });
  // No warning about an appointment for an entry that was called before, because that decision has
  // been taken already.
  const next = person && !isCalled ? expectedBy(person.id) : undefined;
  // Three cases in this order: somebody busy gets the time at which they could begin, somebody
  // free but expected soon gets the time of that appointment, and anybody else can start now.
  const noteOf = (id: string) => {
    // Needs a state for each person who gets a tile. This `busy` is about the person and hides the
    // outer one, which is about the running request.
    const { busy, busyUntilMs: startMs } = states.get(id)!;
    if (busy)
      return t('queue.canAtTpl', { time: clockAt(beginsAt(times!, id, { startMs, minutes }), locale) });
    const before = expectedBy(id);
    return before ? t('queue.expectedTpl', { time: clockAt(before.fromMs, locale) }) : t('queue.canNow');
  };

  // Works with the entry and person of the render in which it was pressed.
  const call = () =>
    attempt(async () => {
      // An entry that is called already skips the server and goes straight to its ticket; calling
      // it again would be a second call for the same customer.
      const answer = isCalled ? null : await callFromQueue(outletId, entry.id, person?.id ?? null);
      // Here no ticket is opened, only a warning shown, so that one customer doesn't end up with a
      // ticket on two tills.
      if (answer?.kind === 'elsewhere')
        toast.show(elsewhereText(answer.entry, t), { tone: 'warn', wrap: true });
      else onOpen(entry, person);
    });

  return (
    <View style={styles.pane}>
      <View style={styles.header}>
        <Text role="heading" style={styles.title}>
          {t('queue.call')}
        </Text>
        <IconButton
          icon={I.More}
          size={22}
          label={t('queue.leaveTitleTpl', { name: texts.nameOf(entry) })}
          expanded={showsMore}
          onPress={() => setShowsMore(!showsMore)}
          style={styles.more}
        />
      </View>
      {showsMore && (
        <View style={styles.ends}>
          <GhostButton onPress={() => void attempt(() => endWait(outletId, entry.id, 'left'))}>
            {t('queue.left')}
          </GhostButton>
          <GhostButton onPress={() => void attempt(() => endWait(outletId, entry.id, 'no_show'))}>
            {t('queue.noShow')}
          </GhostButton>
        </View>
      )}
      <View style={styles.who}>
        <Text style={styles.no}>{pad2(entry.queue_no)}</Text>
        <View style={styles.texts}>
          <Text numberOfLines={2} style={styles.name}>
            {texts.nameOf(entry)}
          </Text>
          <MutedText numberOfLines={2} style={styles.sub}>
            {texts.wish(entry)}
          </MutedText>
        </View>
      </View>
      <ScrollView style={styles.scroll} contentContainerStyle={styles.people} role="radiogroup">
        <SubText style={styles.label}>{t('people.who')}</SubText>
        {working.map((each) => (
          <PersonTile
            key={each.id}
            person={each}
            chosen={each.id === person?.id}
            note={noteOf(each.id)}
            onPress={() => pick(each.id)}
            style={styles.person}
          />
        ))}
      </ScrollView>
      {person && next && (
        <Text aria-live="polite" style={[styles.next, { color: theme.tonesGold.fg }]}>
          {t('queue.keepsWaitingTpl', {
            staff: person.shortName,
            name: next.name,
            time: clockAt(next.fromMs, locale),
            end: clockAt(states.get(person.id)!.busyUntilMs + minutes * 60_000, locale),
          })}
        </Text>
      )}
      <PrimaryCta
        label={person ? t('queue.callToTpl', { name: person.shortName }) : t('queue.call')}
        busy={busy}
        onPress={() => void call()}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  pane: { flex: 1, minHeight: 0, paddingHorizontal: 16, paddingBottom: 12 },
  header: { height: 60, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: { fontSize: 18, lineHeight: 22, fontWeight: '700' },
  more: { marginRight: -10 },
  ends: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingBottom: 12 },
  who: { flexDirection: 'row', alignItems: 'center', gap: 16, paddingBottom: 16 },
  no: { fontSize: 48, lineHeight: 56, fontWeight: '800', fontVariant: ['tabular-nums'] },
  texts: { flex: 1, minWidth: 0, gap: 1 },
  name: { fontSize: 20, lineHeight: 25, fontWeight: '700' },
  sub: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  scroll: { flex: 1 },
  people: { gap: 8, paddingBottom: 12 },
  label: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  person: { minHeight: 64 },
  next: { paddingBottom: 12, fontSize: 14, lineHeight: 19, fontWeight: '600' },
});
