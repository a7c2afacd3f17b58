/*
 * Lists the orders it is given, in the given order, with number, customer, the time of the last
 * status change and the total. It picks nothing itself: BoardFrame hands it the result of
 * collectedToday and shows it beside the board or in a sheet. A press passes the order's id to
 * onChoose, whereupon the paper of that order can take this one's place.
 */
import { memo } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { clockAt } from '../../kit/format/clock';
import { fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { NothingChosen } from '../../kit/notice/NothingChosen';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { Goods } from './goods';
import { saidNumber, type Words } from './goodsWords';

/** Beside the board while nothing is chosen: who came today, for whoever comes back with a question. */
export const CollectedToday = memo(function CollectedToday(props: {
  goods: readonly Goods[];
  /**
   * Translation and locale come from the same object, so headings and clock times speak one
   * language.
   */
  words: Words;
  onChoose: (id: string) => void;
}) {
  const theme = useThemeOnly();
  const { t, locale } = props.words;
  // Stands after the theme hook, so the hooks run alike with and without goods. In a narrow window
  // BoardFrame offers its chip only for a count above 0, so this is mostly seen beside the board.
  if (props.goods.length === 0) return <NothingChosen icon={I.Bag} text={t('titipanBoard.nobodyToday')} />;
  return (
    <ScrollView contentContainerStyle={styles.paper}>
      <Text role="heading" style={styles.title}>
        {t('titipanBoard.collectedToday')} {props.goods.length}
      </Text>
      {props.goods.map((each) => (
        <Press
          key={each.order_id}
          onPress={() => props.onChoose(each.order_id)}
          style={[styles.row, { borderColor: theme.rowRule }]}
        >
          <Text style={styles.no}>{saidNumber(each)}</Text>
          <View style={styles.texts}>
            <Text numberOfLines={1} style={styles.name}>
              {each.customer_name}
            </Text>
            <SubText style={styles.time}>{clockAt(each.status_changed_at, locale)}</SubText>
          </View>
          <Text style={styles.amount}>{fmtNum(each.grand_total_minor)}</Text>
        </Press>
      ))}
    </ScrollView>
  );
});

/**
 * Rows may grow beyond 56, since no offsets are reckoned from them as in BoardList. The fixed
 * width of the number lets the names begin on one edge.
 */
const styles = StyleSheet.create({
  paper: { paddingHorizontal: 16, paddingVertical: 12 },
  title: { fontSize: 16, lineHeight: 22, fontWeight: '700', paddingBottom: 8 },
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 8, borderTopWidth: 1 },
  no: { width: 76, fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  time: { fontSize: 13, lineHeight: 17 },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
