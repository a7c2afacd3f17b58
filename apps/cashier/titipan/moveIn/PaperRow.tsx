/*
 * Draws one paper nota with its fields, amount, day and delete button, in fixed columns when wide
 * and as a wrapping card when not. It keeps no state: each keystroke goes up as a partial change
 * with the nota's id, and the new paper comes back down through the props. Below the fields stand
 * two kinds of words, a problem in rose and a doubled number in gold. The column widths are
 * exported so that the head of the list can share them.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { IconButton } from '../../kit/controls/IconButton';
import { dayLabel } from '../../kit/dates/dayLabel';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { PadAmountTile } from '../../kit/pad/PadAmountTile';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { saidNumber } from '../board/goodsWords';
import type { PaperNota, SameNumber } from './paperNotas';

/** One paper nota: a line of the grid, and where there is no room for one a card. */
export const PaperRow = memo(function PaperRow(props: {
  paper: PaperNota;
  line: number;
  same: SameNumber | undefined;
  isWide: boolean;
  isBusy: boolean;
  /** The last one waits for the next nota. */
  isNext: boolean;
  /**
   * The callbacks take the id instead of being bound to a row, so the list can hand the same
   * functions to all rows and memo can skip those whose props didn't change. An inline function
   * from the parent would undo that.
   */
  onChange: (id: string, change: Partial<PaperNota>) => void;
  onDay: (id: string) => void;
  onDelete: (id: string) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { paper, line, same, isWide, isBusy, onChange } = props;
  // The four text fields differ only in their key and in what is spread last, which can override
  // the props above it. The placeholder names the field on a card only, since the grid has a head;
  // the accessibility label carries the line number in both.
  const field = (key: 'number' | 'name' | 'phone' | 'contents', more: object) => (
    <View style={isWide ? COLUMNS[key] : styles.half}>
      <TextField
        value={paper[key]}
        onChangeText={isBusy ? undefined : (text) => onChange(paper.id, { [key]: text })}
        placeholder={isWide ? undefined : t(`pindahan.${key}`)}
        accessibilityLabel={`${t(`pindahan.${key}`)} ${line}`}
        {...more}
      />
    </View>
  );
  // A match on the board carries goods and is told by its nota and customer; a match within the
  // list carries the line and name of the other paper. It only warns and blocks nothing here.
  const warning = same
    ? 'goods' in same
      ? t('pindahan.same', { nota: saidNumber(same.goods), name: same.goods.customer_name })
      : t('pindahan.sameLine', { n: same.line, name: same.name })
    : undefined;
  // The server's refusal goes before the hint about the amount. A rest of 0 was typed and gets the
  // words for paid off; null means the amount is still empty, and nothing is said about it yet.
  const problem = paper.refusal ?? (paper.rest === 0 ? t('pindahan.paidOff') : undefined);
  return (
    <View style={isWide ? styles.row : [styles.card, { borderColor: theme.rowRule }]}>
      <View style={[styles.fields, !isWide && styles.wrap]}>
        {field('number', { maxLength: 40, autoCapitalize: 'characters' })}
        {field('name', { purpose: 'personName', maxLength: 100 })}
        {field('phone', { purpose: 'phone' })}
        {field('contents', { purpose: 'note', maxLength: 200 })}
        <PadAmountTile
          title={t('pindahan.rest')}
          subtitle={[paper.number, paper.name].filter(Boolean).join(' ') || undefined}
          value={paper.rest === null ? '' : String(paper.rest)}
          placeholder={isWide ? '0' : t('pindahan.rest')}
          placeholderPlain
          zeroOk
          keepsZero
          disabled={isBusy}
          onChange={(text) => onChange(paper.id, { rest: text === '' ? null : Number(text) })}
          style={isWide ? COLUMNS.rest : styles.half}
          testID={`paper-rest-${line}`}
        />
        <GhostButton
          disabled={isBusy}
          onPress={() => props.onDay(paper.id)}
          style={isWide ? COLUMNS.day : styles.half}
        >
          {dayLabel(paper.day, locale)}
        </GhostButton>
        <View style={styles.delete}>
          {!props.isNext && (
            <IconButton
              icon={I.Trash}
              label={t('pindahan.delete', { n: line })}
              disabled={isBusy}
              onPress={() => props.onDelete(paper.id)}
            />
          )}
        </View>
      </View>
      {problem && <Text style={{ color: theme.tonesRose.fg }}>{problem}</Text>}
      {warning && <Text style={{ color: theme.tonesGold.fg }}>{warning}</Text>}
    </View>
  );
});

/** The words above the grid stand in the same columns. */
export const COLUMNS = StyleSheet.create({
  number: { flexGrow: 1, flexBasis: 90, minWidth: 0 },
  name: { flexGrow: 2, flexBasis: 150, minWidth: 0 },
  phone: { flexGrow: 1, flexBasis: 130, minWidth: 0 },
  contents: { flexGrow: 2, flexBasis: 150, minWidth: 0 },
  rest: { flexGrow: 1, flexBasis: 110, minWidth: 0 },
  day: { flexGrow: 0, flexBasis: 148, minWidth: 0 },
});

/**
 * On a card the halves grow from 140 and wrap: a content width of 300 fits two of them with the
 * gap, 140 + 8 + 140 = 288, and a third goes to the next line.
 */
const styles = StyleSheet.create({
  row: { gap: 4, paddingVertical: 4 },
  card: { gap: 6, paddingVertical: 12, borderBottomWidth: 1 },
  fields: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  wrap: { flexWrap: 'wrap' },
  half: { flexGrow: 1, flexBasis: 140, minWidth: 0 },
  delete: { width: 44 },
});
