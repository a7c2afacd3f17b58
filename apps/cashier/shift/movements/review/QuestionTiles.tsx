/*
 * Lists the questions of a review as tiles, each with its note, its sum and a line on how it
 * stands. The review holds all the state: a tap asks it to show that question, and the tile that
 * it then has open is drawn as selected. What a tile says and in which colour follows from the
 * status of its question.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { fmtNum } from '../../../kit/format/money';
import { I } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { purposeLabel } from '../purposes';
import type { ReviewItem } from './reviewRows';
import type { Review } from './useReview';

/** All questions, with what was answered; each opens again. */
export function QuestionTiles(props: {
  review: Review;
  whenOf: (row: { at: string; actorName: string }) => string;
}) {
  const theme = useThemeOnly();
  const { review, whenOf } = props;
  // Comes back as a bare list with no View around it, so the space between tiles is up to whatever
  // holds them.
  return review.items.map((item) => {
    // Once nothing is open the key on the right is undefined, and no tile is marked.
    const isShown = item.key === review.open?.key;
    return (
      <Press
        key={item.key}
        selected={isShown}
        onPress={() => review.show(item.key)}
        style={[
          styles.tile,
          { backgroundColor: theme.surface, borderColor: isShown ? theme.text : theme.surface },
          !isShown && { boxShadow: theme.liftShadow },
        ]}
      >
        <Tile item={item} review={review} whenOf={whenOf} />
      </Press>
    );
  });
}

function Tile(props: { item: ReviewItem; review: Review; whenOf: (row: ReviewItem['rows'][0]) => string }) {
  const t = useT();
  const theme = useThemeOnly();
  const { item, review, whenOf } = props;
  const { status, rows } = item;
  // Both need no more answering here, so their note and sum step back in weight and colour.
  const isSettled = status === 'done' || status === 'stale';
  // One purpose stands for the whole question, taken from the first row that is done. While there
  // is none, purposeLabel gets undefined and gives an empty text.
  const answer = rows.find((row) => row.status === 'done')?.purpose;
  // All five texts are made on each render and one is picked, so each has to hold up whatever the
  // status is. A pending question with two rows says how many times it was, one with a single row
  // says when and by whom.
  const said = {
    done: purposeLabel(answer, review.categories, t),
    stale: t('pg.kat.status.stale'),
    error: t('pg.kat.status.error'),
    saving: t('pg.kat.saving'),
    pending: rows.length > 1 ? t('pg.kat.timesTpl', { n: rows.length }) : whenOf(rows[0]!),
  }[status];
  // Goes by the same statuses as the texts above, so a new status needs an entry in both.
  const ink = {
    done: theme.tonesGreen.fg,
    stale: theme.tonesGold.fg,
    error: theme.tonesRose.fg,
    saving: theme.textMuted,
    pending: theme.textMuted,
  }[status];
  return (
    <>
      <View style={styles.texts}>
        <Text
          numberOfLines={2}
          style={[styles.note, isSettled && { color: theme.textSub, fontWeight: '500' }]}
        >
          {item.note || t('pg.kat.noNote')}
        </Text>
        <View style={styles.status}>
          {status === 'done' && <I.Check size={14} color={ink} />}
          <Text numberOfLines={1} style={[styles.said, { color: ink }, isSettled && styles.settled]}>
            {said}
          </Text>
        </View>
      </View>
      <Text style={[styles.amount, isSettled && { color: theme.textMuted, fontWeight: '500' }]}>
        {fmtNum(item.amount)}
      </Text>
    </>
  );
}

/**
 * The border is 2 wide on each tile and takes the surface colour when the tile isn't selected.
 * Selecting one therefore changes its colour and doesn't push its content aside.
 */
const styles = StyleSheet.create({
  tile: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 9,
    paddingHorizontal: 12,
    borderRadius: 16,
    borderWidth: 2,
  },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  note: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  status: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  said: { flexShrink: 1, fontSize: 13, lineHeight: 17 },
  settled: { fontWeight: '600' },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
