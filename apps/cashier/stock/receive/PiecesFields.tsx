/*
 * Draws the pad's fields and chips for goods that are both counted in pieces and weighed.
 * PiecesFields shows the two figures as bothOf works them out, marking an estimated one with ≈,
 * and About puts one line of text below them. OldChips asks about pieces left from before, and
 * PriceChips sets what the typed price is for. The chips write to the line through changeLine,
 * while the field being typed in belongs to the parent and changes through onField.
 */
import { isOddWeight, type PriceBasis, priceFor } from '@meradin/domain/stock/dualReceive';
import { dualNeedsSettle, onShelf } from '@meradin/domain/stock/dualUnit';
import { StyleSheet, View } from 'react-native';
import { useCostAccess } from '../../catalog/costAccess';
import { useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { SelectChip } from '../../kit/controls/SelectChip';
import { fmtIDR } from '../../kit/format/money';
import { fmtQty, fmtWeightG } from '../../kit/format/quantity';
import { padMoney } from '../../kit/pad/padValue';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { Readout } from '../Readout';
import { stockText, typedText } from '../stockTexts';
import { changeLine, costOf, lackOf, type ReceiveLine } from './deliveries';
import { bothOf, type PiecesCame, weightOf } from './piecesCame';

export type PiecesField = 'pieces' | 'old';
/**
 * Narrows the line to one that has `both`, so the code below reads it without checking. Callers
 * have to check first.
 */
type Line = ReceiveLine & { both: PiecesCame };

/** How many came and what they weigh. Whoever types one of them sees what the other should be. */
export function PiecesFields<Field extends string>(props: {
  line: Line;
  field: Field | PiecesField | 'text';
  onField: (field: PiecesField | 'text') => void;
}) {
  const t = useT();
  const { line, field, onField } = props;
  const { facts, pieces } = line.both;
  const came = bothOf(line);
  // Looks at the typed count, not at came.pieces: an estimated count is shown with ≈ but still
  // passed on as empty.
  const hasPieces = padMoney(pieces) > 0;
  // Without the check on grams, a line with no pieces yet would show an estimate of zero where
  // typedText should stand.
  const isEstimated = came.estimated === 'grams' && came.grams > 0;
  return (
    <>
      <View style={styles.row}>
        <Readout
          label={t(line.most === undefined ? 'receive.came' : 'transfer.sent')}
          value={`${came.estimated === 'pieces' ? '≈' : ''}${fmtQty(came.pieces)} ${facts.label}`}
          isEmpty={!hasPieces}
          active={field === 'pieces'}
          onPress={() => onField('pieces')}
        />
        <Readout
          label={t('pieces.weight')}
          value={isEstimated ? `≈${stockText(t, weightOf(line), line.baseUnit)}` : typedText(t, line)}
          isEmpty={line.text === '' || line.isFresh === true}
          active={field === 'text'}
          onPress={() => onField('text')}
        />
      </View>
      <About line={line} field={field} />
    </>
  );
}

/** A question, what it comes to for one of them, or what can't be right. */
function About({ line, field }: { line: Line; field: string }) {
  const t = useT();
  const theme = useThemeOnly();
  const seesCosts = useCostAccess().visible;
  const { facts, old } = line.both;
  const question = { weight: fmtWeightG(onShelf(facts).grams), label: facts.label };
  // The first match wins: help while the old pieces are typed, then the question while it is
  // unanswered and the pieces field is active, then the usual text. So an open question hides what
  // is lacking or odd until it is answered or another field is chosen.
  const { text, tone } =
    field === 'old'
      ? { text: t('pieces.oldHowTpl', question), tone: 'gold' as const }
      : field === 'pieces' && old === null && mayHaveOld(line)
        ? { text: t('pieces.oldTpl', question), tone: 'gold' as const }
        : aboutText(t, line, seesCosts);
  const color = tone ? { rose: theme.tonesRose.fg, gold: theme.tonesGold.fg }[tone] : theme.textSub;
  return (
    <Text numberOfLines={2} style={[styles.about, { color }]}>
      {text}
    </Text>
  );
}

/**
 * One message at a time, the gravest first: a lacking figure, then an unusual weight, then the
 * plain sums.
 */
function aboutText(t: Translate, line: Line, seesCosts: boolean): { text: string; tone?: 'rose' | 'gold' } {
  const { facts } = line.both;
  const { label } = facts;
  const came = bothOf(line);
  const lack = lackOf(line);
  if (lack === 'weight' || lack === 'pieces') return { text: t(`receive.lack.${lack}`), tone: 'rose' };
  // The average weight of one: 4500 g for 3 pieces gives 1500 g. Without pieces it stays empty,
  // which also keeps the division from running on zero.
  const one = came.pieces > 0 ? fmtWeightG(came.grams / came.pieces) : '';
  if (isOddWeight(facts, came)) {
    return { text: t('pieces.oddTpl', { one, label, usual: fmtWeightG(facts.avg!) }), tone: 'gold' };
  }
  // Costs are left out for whoever may not see them and for owed goods. Without a total the price
  // of one drops out too, and only the weight of one remains.
  const total = seesCosts && !line.owed ? costOf(line) : undefined;
  // 90,000 for 4 pieces reads as 22,500 for one, rounded to whole rupiah.
  const each = total && came.pieces > 0 ? fmtIDR(Math.round(total / came.pieces)) : '';
  const texts = [
    total && `= ${fmtIDR(total)}`,
    each && `${each}/${label}`,
    one && came.grams > 0 && `${one}/${label}`,
  ];
  return { text: texts.filter(Boolean).join(' · ') };
}

/** The books have some weight but no pieces: only whoever stands there knows what that is. */
const mayHaveOld = ({ most, both }: Line): boolean =>
  most === undefined && dualNeedsSettle(both.facts) === 'pieces_gone';

export function OldChips(props: { line: Line; field: string; onField: (field: PiecesField) => void }) {
  const t = useT();
  const { line, field, onField } = props;
  const { both, key, isFresh } = line;
  // The chips stay while the field is 'old', or they would vanish as soon as the second one moved
  // the user there to type a number.
  if (!mayHaveOld(line) || (field !== 'pieces' && field !== 'old')) return null;
  // In `old`, null means unanswered and '0' means none were left. The whole of `both` is spread in
  // because changeLine gets it as one value; leaving the rest out would drop the count and the
  // facts.
  const answer = (old: string | null, next: PiecesField) => {
    changeLine(key, { both: { ...both, old }, isFresh });
    onField(next);
  };
  const left = padMoney(both.old ?? '');
  return (
    <>
      <SelectChip
        label={t('pieces.oldNone')}
        selected={both.old === '0'}
        onPress={() => answer(both.old === '0' ? null : '0', 'pieces')}
      />
      <SelectChip
        label={left > 0 ? t('pieces.oldLeftTpl', { n: left, label: both.facts.label }) : t('pieces.oldSome')}
        selected={left > 0 || field === 'old'}
        onPress={() => answer(left > 0 ? both.old : '', 'old')}
      />
    </>
  );
}

/** What the invoice has a price for. The price follows, so that the sum stays. */
export function PriceChips({ line }: { line: Line }) {
  const t = useT();
  const { both, key, isFresh, unit } = line;
  const { label } = both.facts;
  // The total has to be read before the basis changes, since the old price only makes sense with
  // the old basis. With a total of 90,000 for 4 pieces that weigh 6 units, the price is 22,500 by
  // piece, 15,000 by unit and 90,000 for all.
  const choose = (basis: PriceBasis) => {
    const total = costOf(line);
    // Without a total there is nothing to convert: only the basis changes and the typed price
    // stays as it is.
    const price = total
      ? priceFor(total, basis, { pieces: bothOf(line).pieces, units: weightOf(line) / unit.factor })
      : null;
    changeLine(key, { both: { ...both, basis }, isFresh, ...(price && { price: String(price) }) });
  };
  const chips: [PriceBasis, string][] = [
    ['unit', t('pieces.perTpl', { unit: unit.label })],
    ['piece', t('pieces.perTpl', { unit: label })],
    ['total', t('pieces.priceTotal')],
  ];
  return chips.map(([basis, text]) => (
    <SelectChip key={basis} label={text} selected={both.basis === basis} onPress={() => choose(basis)} />
  ));
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8 },
  about: { minHeight: 18, marginTop: -4, fontSize: 13, lineHeight: 18, fontWeight: '600' },
});
