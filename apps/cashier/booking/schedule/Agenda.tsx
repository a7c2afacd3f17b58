import { type AgendaGroup, agendaGroups } from '@meradin/domain/booking/day/agenda';
import type { BoardColumn, BookingBlock } from '@meradin/domain/booking/day/board';
import { StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { clockOfMinute, fmtWall } from '../../kit/format/clock';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { startBooking } from '../newBooking/bookingDraft';
import { blockLook } from './blockLook';
import { ColumnHead } from './ColumnHead';
import type { DayFacts } from './ListPaper';
import { openPaper } from './scheduleStore';
import { dpWord, stateWord } from './stateWord';

/** The day as a list for each person, where there is no room for columns. */
export function Agenda({ facts, columns }: { facts: DayFacts; columns: readonly BoardColumn[] }) {
  const { day, date, today, now } = facts;
  const stepMin = day.settings?.slot_step_min ?? 15;
  return agendaGroups(day, columns, { date, today, nowMs: now, stepMin }).map((group) => (
    <Group key={group.column.staffId} group={group} date={date} utcOffsetMin={day.utc_offset_min} />
  ));
}

function Group({ group, date, utcOffsetMin }: { group: AgendaGroup; date: string; utcOffsetMin: number }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const { column, entries } = group;
  return (
    <View testID={`bk-ph-group-${column.staffId}`} style={styles.group}>
      <ColumnHead column={column} width={Number.POSITIVE_INFINITY} hasBar={false} />
      {entries.map((entry) => {
        if (entry.kind === 'block') {
          return <BlockRow key={entry.block.key} block={entry.block} utcOffsetMin={utcOffsetMin} />;
        }
        const text = t('booking.phone.gap', {
          ...{ from: clockOfMinute(entry.fromMin, locale), to: clockOfMinute(entry.toMin % 1_440, locale) },
        });
        return (
          <Press
            key={`gap ${entry.fromMin}`}
            testID={`bk-ph-gap-${column.staffId}-${entry.fromMin}`}
            label={`${text}, ${column.name}`}
            onPress={() => startBooking({ date, staffId: column.staffId, startMin: entry.fromMin })}
            style={[styles.row, styles.gap, { backgroundColor: theme.schedule.rest }]}
          >
            <I.Plus size={16} color={theme.textSub} />
            <Text style={[styles.gapText, { color: theme.textSub }]}>{text}</Text>
          </Press>
        );
      })}
    </View>
  );
}

function BlockRow({ block, utcOffsetMin }: { block: BookingBlock; utcOffsetMin: number }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const { bookingId, state } = block;
  const look = blockLook(state, theme);
  // The minutes stand at the foot.
  const word = state === 'late' ? t('booking.board.state.late') : stateWord(block, t);
  const clock = fmtWall(block.fromMs, utcOffsetMin, locale);
  const name = block.name || word;
  const services = block.services.filter(Boolean).join(' + ');
  const guests = block.guests > 1 ? t('booking.board.guests', { n: block.guests }) : '';
  const dp = dpWord(block, t);
  const what = [block.assistant && t('booking.board.assistant'), services, guests]
    .filter(Boolean)
    .join(' · ');
  return (
    <Press
      testID={bookingId ? `bk-ph-block-${bookingId}${block.assistant ? '-asisten' : ''}` : undefined}
      label={[clock, name, what, word, dp].filter(Boolean).join(', ')}
      disabled={!bookingId}
      onPress={() => bookingId && openPaper({ kind: 'booking', id: bookingId })}
      style={[
        styles.row,
        { backgroundColor: look.bg, boxShadow: look.isRaised ? theme.liftShadow : undefined },
      ]}
    >
      <Text style={styles.clock}>{clock}</Text>
      <View style={styles.grow}>
        <Text numberOfLines={2} style={[styles.name, { color: look.title }]}>
          {block.confirmed ? `✓ ${name}` : name}
        </Text>
        {what !== '' && <Text style={[styles.what, { color: look.text }]}>{what}</Text>}
        {dp !== '' && <Text style={[styles.what, { color: look.text }]}>{dp}</Text>}
      </View>
      {word !== '' && word !== name && <Text style={[styles.word, { color: look.text }]}>{word}</Text>}
    </Press>
  );
}

const styles = StyleSheet.create({
  group: { gap: 4, paddingBottom: 12 },
  row: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingVertical: 8,
    paddingHorizontal: 12,
    borderRadius: 16,
  },
  gap: { minHeight: 44 },
  gapText: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
  clock: { minWidth: 44, fontSize: 15, lineHeight: 20, fontWeight: '700' },
  grow: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 19, fontWeight: '600' },
  what: { fontSize: 13, lineHeight: 18 },
  word: { maxWidth: 120, fontSize: 13, lineHeight: 17, fontWeight: '700', textAlign: 'right' },
});
