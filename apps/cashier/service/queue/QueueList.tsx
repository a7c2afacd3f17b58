/*
 * Draws the service queue as one scrolling list: people called but not settled, then those who
 * wait, then a collapsible section for those who are through. The entries arrive sorted in a
 * `Waiting` value. A tap writes the entry's id to the shared store through `chooseWaiting`, and
 * `useWaiting` reads it back as `chosen`, which is what marks a row. Wording comes from
 * `useQueueTexts`, so the rows hold layout and a few conditions. The last section keeps its own
 * expanded state and can ask for somebody to be put back.
 */
import { pad2, type QueueEntry } from '@meradin/domain/service/queue';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { restoreToQueue } from '../../api/service/serviceQueue';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { clockAt } from '../../kit/format/clock';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { useQueueTexts } from './queueTexts';
import { chooseWaiting, type Waiting } from './useWaiting';

/** Who waits, for whom and for how much longer. */
export function QueueList({
  waiting,
  endRoom = 12,
  onChoose = () => {},
}: {
  waiting: Waiting;
  endRoom?: number;
  onChoose?: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { open, done, waits, chosen, times } = waiting;
  // The moment the waits were worked out for comes first, so that the arrival and the wait on one
  // row are told from the same time. The server clock stands in while there are no times.
  const texts = useQueueTexts(times?.nowMs ?? clockNow());
  // Undefined while `times` is null. `useWaiting` takes `open` and `times` from the same view, so
  // `open` is empty then and the heading that compares with this isn't drawn.
  const today = times?.view.business_date;
  // `onChoose` is given no entry, so whoever handles it has to find the choice in the store; that
  // is why the store is written first.
  const choose = (entry: QueueEntry) => {
    chooseWaiting(entry.id);
    onChoose();
  };
  // Serves both lists. For somebody already called, the right column says so instead of giving an
  // estimate, and the green of "now" is ruled out.
  const row = (entry: QueueEntry, isOpen: boolean) => {
    // `chosen` falls back to whoever is next, so a row can be marked before anybody has tapped
    // one.
    const isChosen = entry.id === chosen?.id;
    // An entry missing from the map gives undefined and one without an estimate gives null;
    // `texts.wait` treats both alike.
    const wait = isOpen ? t('queue.calledTo') : texts.wait(waits.get(entry.id));
    // Compared with exactly 0, so an entry without an estimate stays uncoloured. `useWaiting`
    // looks for the same 0 when it picks who is next.
    const isNow = !isOpen && waits.get(entry.id)?.waitMin === 0;
    return (
      <Press
        key={entry.id}
        selected={isChosen}
        onPress={() => choose(entry)}
        style={[
          styles.row,
          {
            backgroundColor: theme.surface,
            boxShadow: theme.liftShadow,
            borderColor: isChosen ? theme.text : theme.surface,
          },
        ]}
      >
        <Text style={styles.no}>{pad2(entry.queue_no)}</Text>
        <View style={styles.texts}>
          <Text numberOfLines={1} style={styles.name}>
            {texts.nameOf(entry)}
            {entry.customer_id && <MutedText style={styles.detail}>{`  ${t('queue.member')}`}</MutedText>}
          </Text>
          <MutedText numberOfLines={2} style={styles.detail}>
            {texts.wish(entry)}
          </MutedText>
          {entry.flags.includes('number_collided') && (
            <Text style={[styles.detail, { color: theme.tonesGold.fg }]}>{t('queue.collided')}</Text>
          )}
        </View>
        <View style={styles.times}>
          <Text style={[styles.wait, isNow && { color: theme.tonesGreen.fg }]}>{wait}</Text>
          <MutedText style={styles.detail}>{texts.since(entry)}</MutedText>
        </View>
      </Press>
    );
  };
  // One open entry of today is enough for the unpaid heading: with one from yesterday and one from
  // today, both stand under `queue.unpaid`, and `queue.stale` shows only when none is of today.
  // The empty notice looks at those who wait alone, so it can stand below open rows. `Done` is
  // mounted only while somebody is through.
  return (
    <ScrollView style={styles.list} contentContainerStyle={[styles.content, { paddingBottom: endRoom }]}>
      {open.length > 0 && (
        <SubText style={styles.heading}>
          {t(open.some(({ business_date }) => business_date === today) ? 'queue.unpaid' : 'queue.stale')}
        </SubText>
      )}
      {open.map((entry) => row(entry, true))}
      {waiting.waiting.length > 0 ? (
        <SubText style={styles.heading}>{t('queue.waiting')}</SubText>
      ) : (
        <View style={styles.empty}>
          <Text style={styles.name}>{t('queue.empty')}</Text>
          <MutedText style={[styles.detail, styles.centred]}>{t('queue.emptyHint')}</MutedText>
        </View>
      )}
      {waiting.waiting.map((entry) => row(entry, false))}
      {done.length > 0 && <Done done={done} />}
    </ScrollView>
  );
}

/** Whoever is through for today. Who left by mistake can come back. */
function Done({ done }: { done: readonly QueueEntry[] }) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const locale = useLocale();
  const outletId = useTillPairing()?.outletId ?? '';
  // Only `nameOf` is used from these texts, and it doesn't depend on the time, so the clock read
  // here needn't match that of the rows above.
  const texts = useQueueTexts(clockNow());
  // Starts folded, and folds again whenever the last finished entry goes, because the parent then
  // unmounts this component.
  const [isOpen, setOpen] = useState(false);
  // Whoever wasn't served counts as gone, whatever the status: of 5 finished entries with 3
  // served, the heading gets done 3 and gone 2.
  const served = done.filter(({ status }) => status === 'served').length;
  // A status without a word here gives undefined, which the `filter(Boolean)` below drops, so the
  // line shows just the time.
  const ends: Record<string, string> = {
    served: t('queue.served'),
    left: t('queue.left'),
    no_show: t('queue.noShow'),
  };
  // Both outcomes are handled in the one `then`, so a failed restore ends in the danger toast
  // rather than in a rejected promise, and the button may drop the result with `void`. Nothing
  // here takes the row away; it goes when `done` changes.
  const restore = (entry: QueueEntry) =>
    restoreToQueue(outletId, entry.id).then(
      () => toast.show(t('queue.backTpl', { no: pad2(entry.queue_no) })),
      () => toast.show(t('queue.failed'), { tone: 'danger' }),
    );
  // An entry without `ended_at` shows its status word alone. The restore button stands on entries
  // that left or never showed up, not on served ones.
  return (
    <>
      <Press expanded={isOpen} onPress={() => setOpen(!isOpen)} style={styles.done}>
        <SubText style={styles.heading}>
          {t('queue.doneTpl', { done: served, gone: done.length - served })}
        </SubText>
        {isOpen ? (
          <I.ChevronU size={18} color={theme.textMuted} />
        ) : (
          <I.ChevronD size={18} color={theme.textMuted} />
        )}
      </Press>
      {isOpen &&
        done.map((entry) => (
          <View key={entry.id} style={[styles.past, { borderColor: theme.surfaceBorder }]}>
            <Text style={styles.pastNo}>{pad2(entry.queue_no)}</Text>
            <View style={styles.texts}>
              <Text numberOfLines={1} style={styles.pastName}>
                {texts.nameOf(entry)}
              </Text>
              <MutedText style={styles.detail}>
                {[ends[entry.status], entry.ended_at && clockAt(Date.parse(entry.ended_at), locale)]
                  .filter(Boolean)
                  .join(' ')}
              </MutedText>
            </View>
            {entry.status !== 'served' && (
              <GhostButton onPress={() => void restore(entry)}>{t('queue.restore')}</GhostButton>
            )}
          </View>
        ))}
    </>
  );
}

/**
 * The row's border is 2 wide whether chosen or not and merely takes the surface colour otherwise,
 * so choosing a row doesn't shift its contents. `minWidth: 0` on `texts` lets a long name shrink
 * and be cut instead of pushing the times out. Tabular digits keep the queue numbers equally wide.
 */
const styles = StyleSheet.create({
  list: { flex: 1 },
  content: { gap: 8, paddingHorizontal: 8, paddingTop: 12 },
  heading: { paddingHorizontal: 8, fontSize: 14, lineHeight: 18, fontWeight: '700' },
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderWidth: 2,
    borderRadius: 16,
  },
  no: { minWidth: 40, fontSize: 22, lineHeight: 28, fontWeight: '700', fontVariant: ['tabular-nums'] },
  texts: { flex: 1, minWidth: 0, gap: 1 },
  name: { fontSize: 15, lineHeight: 19, fontWeight: '700' },
  detail: { fontSize: 13, lineHeight: 17, fontWeight: '500' },
  times: { alignItems: 'flex-end', gap: 1 },
  wait: { fontSize: 15, lineHeight: 19, fontWeight: '700' },
  empty: { alignItems: 'center', gap: 6, paddingVertical: 48, paddingHorizontal: 24 },
  centred: { textAlign: 'center' },
  done: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 8,
  },
  past: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 8,
    paddingVertical: 6,
    borderTopWidth: 1,
  },
  pastNo: { minWidth: 28, fontSize: 14, fontWeight: '700' },
  pastName: { fontSize: 14, fontWeight: '600' },
});
