/*
 * Lists what the device's outbox holds, the refused entries before those that still wait. Both
 * lists are read together through useOutboxValue, and each entry becomes a card that can be opened
 * to show its content. That content passes through outboxForView and the last error through scrub
 * before they are drawn. A refused entry can also be put back in the queue from its card.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { listEntries, listQuarantineEntries } from '../../api/outbox/queue/counts';
import type { OutboxEntry } from '../../api/outbox/queue/entry';
import { requeueQuarantine } from '../../api/outbox/refused/quarantine';
import { useOutboxValue } from '../../api/outbox/useOutboxValue';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { scrub } from '../../shell/boot/scrub';
import { kindLabel } from '../../sync/entryTexts';
import { outboxForView } from './outboxForView';
import { relAge } from './relAge';

const SEND_AGAIN = 'Antrekan ulang';
const MONO = 'JetBrainsMono_500Medium';

/**
 * One function for both, so that the two lists reach the screen in one value and one drawing.
 */
const readBoth = async () => ({ waiting: await listEntries(), refused: await listQuarantineEntries() });
/**
 * Typed after what readBoth gives: a list added there has to be added here too, or this no longer
 * compiles.
 */
const nothing: Awaited<ReturnType<typeof readBoth>> = { waiting: [], refused: [] };

/** What this device hasn't sent, field by field, without what is nobody else's business. */
export function OutboxCards() {
  // Both functions stand outside of the component and so remain the same from one drawing to the
  // next.
  const { waiting, refused } = useOutboxValue(readBoth, nothing);
  return (
    <View style={styles.cards}>
      <Text style={styles.title}>{`Ditolak · ${refused.length}`}</Text>
      {refused.map((entry) => (
        <EntryCard key={entry.clientEventId} entry={entry} refused />
      ))}
      <Text style={styles.title}>{`Menunggu · ${waiting.length}`}</Text>
      {waiting.map((entry) => (
        <EntryCard key={entry.clientEventId} entry={entry} />
      ))}
    </View>
  );
}

/**
 * Each card remembers by itself whether it is open. Its key is the clientEventId, so that stays
 * with the right entry when others leave the list.
 */
function EntryCard({ entry, refused = false }: { entry: OutboxEntry; refused?: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  const [open, setOpen] = useState(false);
  // The ID and kind are all that sending again needs, and the time and error are drawn without
  // opening the card. An entry from 90 minutes ago reads "1 jam lalu" after its time; where relAge
  // gives nothing, the filter drops it together with its dot.
  const { kind, clientEventId, enqueuedAt, lastError } = entry;
  const label = kindLabel(entry, t);
  return (
    <View
      style={[
        styles.card,
        { borderColor: refused ? theme.tonesRose.border : theme.rowRule, backgroundColor: theme.surface },
      ]}
    >
      <Press label={`${label} ${clientEventId}`} expanded={open} onPress={() => setOpen(!open)}>
        <Text style={styles.title}>{label}</Text>
        <Text style={styles.code}>{kind}</Text>
        <Text numberOfLines={1} style={styles.code}>
          {clientEventId}
        </Text>
        <MutedText>{[enqueuedAt, relAge(enqueuedAt)].filter(Boolean).join(' · ')}</MutedText>
        {lastError && <Text style={{ color: theme.tonesRose.fg }}>{scrub(lastError)}</Text>}
        <Text style={{ color: theme.brandText }}>{open ? '▾ payload' : '▸ payload'}</Text>
      </Press>
      {open && (
        <Text selectable style={styles.code}>
          {JSON.stringify(outboxForView(entry), null, 2)}
        </Text>
      )}
      {refused && (
        <GhostButton onPress={() => void requeueQuarantine(clientEventId, { kind })}>
          {SEND_AGAIN}
        </GhostButton>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  cards: { gap: 10 },
  card: { gap: 8, padding: 14, borderWidth: 1, borderRadius: 14 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  code: { fontFamily: MONO, fontSize: 12, lineHeight: 17 },
});
