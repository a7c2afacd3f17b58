/*
 * Lists an order's notes, newest state as given by the hook's result that the parent passes in,
 * and offers a retry when none could be read. Nothing is fetched here. Without notes and without a
 * failure the whole section stays away, which also covers the time before the first answer.
 */
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { formatRelative } from '../../kit/format/formatRelative';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { SectionCard } from './SectionCard';
import { UnreadLine } from './UnreadLine';
import type { useOrderNotes } from './useOrderNotes';

export function TxNotes({ notes }: { notes: ReturnType<typeof useOrderNotes> }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const shown = notes.data ?? [];
  // An error counts only while there is no data: if notes are already held, they stay on screen
  // and the error line is left out.
  const failed = notes.error !== null && !notes.data;
  if (shown.length === 0 && !failed) return null;
  return (
    <SectionCard label={t('txdetail.notes')} count={shown.length}>
      {shown.map((note, at) => {
        // A waiting note says so instead of its age, and is coloured gold below.
        const about = [
          note.author_name,
          note.isWaiting ? t('txdetail.note.waiting') : formatRelative(note.created_at, t, locale),
        ];
        return (
          <View
            key={note.id}
            style={[styles.note, at > 0 && { borderTopWidth: 1, borderColor: theme.rowRule }]}
          >
            <Text style={styles.body}>{note.body}</Text>
            <Text style={[styles.about, { color: note.isWaiting ? theme.tonesGold.fg : theme.textMuted }]}>
              {about.filter(Boolean).join(' · ')}
            </Text>
          </View>
        );
      })}
      {failed && <UnreadLine text={t('txdetail.notes.loadError')} onRetry={notes.retry} />}
    </SectionCard>
  );
}

const styles = StyleSheet.create({
  note: { gap: 2, paddingVertical: 10 },
  body: { fontSize: 15, lineHeight: 21, fontWeight: '500' },
  about: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
});
