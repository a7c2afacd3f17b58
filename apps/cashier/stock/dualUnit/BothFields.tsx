import { type DualUnitFacts, onShelf } from '@meradin/domain/stock/dualUnit';
import type { PadUnit } from '@meradin/domain/stock/stockUnits';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { fmtQty, fmtWeightG, groupThousands } from '../../kit/format/quantity';
import { ProblemText } from '../../kit/text/ProblemText';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { Readout } from '../Readout';
import { type BothTyped, type FoundBoth, foundBoth } from './bothTyped';

export type BothField = 'pieces' | 'weight';

interface Props {
  text: string;
  unit: PadUnit;
  both: BothTyped;
  /** What was counted before, as long as nothing new is typed. */
  known?: { pieces?: number | undefined } | undefined;
  /** It was thrown away. */
  isWaste?: boolean;
  /** Nothing may tell what the books say. */
  isBlind?: boolean;
}

const gramsOf = ({ quantity }: FoundBoth, { gramFactor }: DualUnitFacts) => quantity * gramFactor;
const about = (text: string, isGuess: boolean) => `${isGuess ? '≈' : ''}${text}`;

/** How many there are and what they weigh. Whoever types only one of them sees what the other should be. */
export function BothFields({
  field,
  onField,
  label,
  known,
  isWaste = false,
  isBlind = false,
  ...typed
}: Props & { label: string; field: BothField; onField: (field: BothField) => void }) {
  const t = useT();
  const { text, unit, both } = typed;
  const { facts } = both;
  const found = foundBoth(typed, isWaste);
  const counted = found === 'weigh' || isBlind ? null : found;
  const pieces = both.pieces || (counted?.pieces ?? known?.pieces ?? 0);
  const weight = text
    ? `${groupThousands(text)} ${unit.label}`
    : counted
      ? about(fmtWeightG(gramsOf(counted, facts)), counted.estimated === 'weight')
      : '–';
  return (
    <>
      <View style={styles.row}>
        <Readout
          label={label}
          value={about(`${fmtQty(Number(pieces))} ${facts.label}`, counted?.estimated === 'pieces')}
          isEmpty={both.pieces === ''}
          active={field === 'pieces'}
          onPress={() => onField('pieces')}
        />
        <Readout
          label={t('countBoth.weight')}
          value={weight}
          isEmpty={text === ''}
          active={field === 'weight'}
          onPress={() => onField('weight')}
        />
      </View>
      {(!isBlind || found === 'weigh') && <Compared facts={facts} found={found} isWaste={isWaste} />}
    </>
  );
}

/** Whether that is as it should be. */
function Compared(props: { facts: DualUnitFacts; found: ReturnType<typeof foundBoth>; isWaste: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  const { facts, found } = props;
  const { label } = facts;
  const shelf = onShelf(facts);
  const bothText = (pieces: number, grams: number) => `${fmtQty(pieces)} ${label} · ${fmtWeightG(grams)}`;
  if (found === 'weigh') {
    return <ProblemText style={styles.about}>{t('countBoth.weighTpl', { label })}</ProblemText>;
  }
  if (props.isWaste) {
    const left = bothText(
      shelf.pieces - (found?.pieces ?? 0),
      shelf.grams - (found ? gramsOf(found, facts) : 0),
    );
    return <SubText style={styles.about}>{`${t('stock.leftAfter')} ${left}`}</SubText>;
  }
  const pieces = found ? found.pieces - shelf.pieces : 0;
  const grams = found ? Math.round(gramsOf(found, facts) - shelf.grams) : 0;
  const by = pieces || grams;
  const amount = pieces ? `${fmtQty(Math.abs(pieces))} ${label}` : fmtWeightG(Math.abs(grams));
  const result =
    found && (by ? t(by > 0 ? 'stock.moreTpl' : 'stock.fewerTpl', { quantity: amount }) : t('stock.matches'));
  const tone = by < 0 ? theme.tonesRose : by > 0 ? theme.tonesGold : theme.tonesGreen;
  return (
    <SubText role="status" numberOfLines={1} style={styles.about}>
      {t('stock.bookedTpl', { quantity: bothText(shelf.pieces, shelf.grams) })}
      {result && <Text style={[styles.about, { color: tone.fg }]}>{` · ${result}`}</Text>}
    </SubText>
  );
}

/** Where the number differs and nobody has weighed them: did some leave, or was the number wrong? */
export function KeepChips(props: Props & { onKeep: (keepsWeight: boolean) => void }) {
  const t = useT();
  const { text, unit, both, isBlind, onKeep } = props;
  const { facts, pieces, keepsWeight = false } = both;
  const shelf = onShelf(facts);
  const guess = foundBoth({ text, unit, both: { ...both, keepsWeight: false } });
  const isRight = !isBlind && Number(pieces) === shelf.pieces;
  if (text || !Number(pieces) || isRight || shelf.grams <= 0) return null;
  return (
    <>
      {guess && guess !== 'weigh' && (
        <SelectChip
          label={
            isBlind
              ? t('countBlind.guess')
              : t('countBoth.guessTpl', { weight: fmtWeightG(gramsOf(guess, facts)) })
          }
          selected={!keepsWeight}
          onPress={() => onKeep(false)}
        />
      )}
      <SelectChip
        label={isBlind ? t('countBlind.keep') : t('countBoth.keepTpl', { weight: fmtWeightG(shelf.grams) })}
        selected={keepsWeight}
        onPress={() => onKeep(true)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8 },
  about: { minHeight: 18, fontSize: 13, lineHeight: 18, fontWeight: '600' },
});
