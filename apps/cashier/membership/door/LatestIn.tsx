/*
 * Lists who came in last, each with a word on how they got in or what their membership still
 * gives, and opens the sheet that takes a check-in back. That word is worked out from the
 * membership rows at each draw, so it tells how things stand now, not how they stood at the moment
 * of entry.
 */
import { addDays } from '@meradin/domain/schedule/businessDay';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockAt } from '../../kit/format/clock';
import { Press } from '../../kit/Press';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { lastDayOf, pickDoorRow } from '../members/pickDoorRow';
import type { OutletMembers } from '../members/useOutletMembers';
import { dayWord, type Spoken } from './doorTexts';
import { UndoCheckin } from './UndoCheckin';
import type { CameIn } from './useDoorDay';

/**
 * Only the first 30, in the order given, are drawn; a check-in further down can't be undone from
 * here.
 */
const SHOWN = 30;

/** Whoever asks "am I checked in?" finds the answer here. */
export function LatestIn(props: { people: readonly CameIn[]; members: OutletMembers; spoken: Spoken }) {
  const { people, members, spoken } = props;
  const { t, locale, today } = spoken;
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  // The check-in whose sheet is open, or null. Nothing has been undone yet when it is set: the tap
  // only opens the question.
  const [undone, undo] = useState<CameIn | null>(null);
  if (people.length === 0) return null;
  return (
    <View style={styles.list}>
      <SubText style={styles.title}>{t('mbr.door.latest')}</SubText>
      {people.slice(0, SHOWN).map((one) => {
        const rows = members.rowsFor(one.customerId);
        const row = pickDoorRow(rows, today);
        // The other rows go in as well, since the last day isn't read from the picked row alone.
        // The empty text for nobody's row never gets shown: both uses below check the row first.
        const until = row ? lastDayOf(row, rows) : '';
        // A plan without a visit limit counts as 0 here, and so falls through to the line with its
        // last day.
        const limit = row?.plan.visits_per_cycle ?? 0;
        // Gold warns of an end today or tomorrow: if today is the 10th, a last day on the 11th is
        // marked and one on the 12th isn't. Day passes are left out, as their end is no news.
        const isEnding = row !== null && until <= addDays(today, 1) && !row.plan.day_pass;
        // The first case that fits wins: an approver's name goes before anything about the plan,
        // and a day pass before visits and dates. With 8 visits a cycle and 3 used, 5 are left;
        // with 9 used it says 0, not -1.
        const about = one.approverName
          ? t('mbr.door.byPin', { name: one.approverName })
          : row === null
            ? ''
            : row.plan.day_pass
              ? row.plan_name
              : limit > 0
                ? `${row.plan_name}, ${t('mbr.door.visitsLeft', { n: Math.max(0, limit - row.visits_used) })}`
                : t('mbr.door.planUntil', { plan: row.plan_name, date: dayWord(until, spoken) });
        return (
          <Press
            key={one.id}
            label={`${clockAt(one.at, locale)} ${one.name}`}
            onPress={() => undo(one)}
            style={[styles.row, { backgroundColor: theme.surface }]}
          >
            <SubText style={styles.time}>{clockAt(one.at, locale)}</SubText>
            <View style={[styles.who, !isPhone && styles.beside]}>
              <Text numberOfLines={1} style={[styles.name, !isPhone && styles.wide]}>
                {one.name}
              </Text>
              {about !== '' && (
                <Text
                  numberOfLines={1}
                  style={[styles.about, { color: isEnding ? theme.tonesGold.fg : theme.textMuted }]}
                >
                  {about}
                </Text>
              )}
            </View>
          </Press>
        );
      })}
      {undone && <UndoCheckin one={undone} onClose={() => undo(null)} />}
    </View>
  );
}

/**
 * The time has a fixed width so that the names start at one edge. Beside each other, the name
 * grows and pushes the plan to the right; on a phone the two stand one below the other.
 */
const styles = StyleSheet.create({
  list: { gap: 4 },
  title: { paddingVertical: 8, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    borderRadius: 14,
  },
  time: { width: 52, fontSize: 15, lineHeight: 20, fontWeight: '500', fontVariant: ['tabular-nums'] },
  who: { flex: 1, minWidth: 0 },
  beside: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  wide: { flexGrow: 1, flexShrink: 1 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  about: { flexShrink: 1, fontSize: 14, lineHeight: 18 },
});
