/*
 * Offers no tip, a few fixed rates or a typed amount as one radio group. The offer holds only an
 * amount, so the segment to light is worked out from it on each render. A rate goes straight to
 * the offer's onTip, while the last segment opens the pad, which reports through the same
 * callback.
 */
import { tipFromPct } from '@meradin/domain/money/tip';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Segment, SegmentTrack } from '../../kit/controls/Segment';
import { MutedText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { TipPad } from './TipPad';
import { TipPeople } from './TipPeople';
import { TIP_RATES, type TipOffer, tipTaxNoteKey } from './tipOffer';

/** None, a part of the bill, or what the guest says. */
export function TipChoice({ tip, disabled }: { tip: TipOffer; disabled: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  const [isTyping, setTyping] = useState(false);
  // Small bills give the same for several rates.
  const [rate, setRate] = useState<number>();
  // A rate fits when it gives exactly the current tip, so a remembered rate stops counting once
  // the tip or the base has moved away from it.
  const fits = (each: number | undefined) => each !== undefined && tipFromPct(tip.base, each) === tip.amount;
  // The rate last tapped wins while it fits: if 5% and 10% come to the same amount, tapping 10%
  // keeps 10% lit, where the search alone would light 5%. If none fits, this is undefined and a
  // tip above zero lights the segment for other amounts.
  const chosen = fits(rate) ? rate : TIP_RATES.find(fits);
  // False without a tip and null without a matching tax; both render nothing.
  const note = tip.amount > 0 && tipTaxNoteKey(tip.taxes);

  const choose = (each: number) => {
    setRate(each);
    tip.onTip(tipFromPct(tip.base, each));
  };
  return (
    <View style={styles.block}>
      <SegmentTrack role="radiogroup" style={{ backgroundColor: theme.surfaceBorder }}>
        <Segment
          role="radio"
          label={t('paysheet.tip.none')}
          selected={tip.amount === 0}
          onPress={() => tip.onTip(0)}
          disabled={disabled}
          style={styles.word}
        />
        {TIP_RATES.map((each) => (
          <Segment
            key={each}
            role="radio"
            label={`${each / 100}%`}
            selected={tip.amount > 0 && each === chosen}
            onPress={() => choose(each)}
            disabled={disabled || tip.base <= 0}
            style={styles.share}
          />
        ))}
        <Segment
          role="radio"
          label={t('paysheet.tip.other')}
          selected={tip.amount > 0 && chosen === undefined}
          onPress={() => setTyping(true)}
          disabled={disabled}
          style={styles.word}
        />
      </SegmentTrack>
      <TipPeople tip={tip} />
      {tip.baseNote && <MutedText style={styles.note}>{tip.baseNote}</MutedText>}
      {note && <MutedText style={styles.note}>{t(note)}</MutedText>}
      {isTyping && <TipPad tip={tip} onClose={() => setTyping(false)} />}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: 6, marginBottom: 16 },
  word: { flexGrow: 1, paddingHorizontal: 4 },
  share: { flexGrow: 1, flexBasis: 40, paddingHorizontal: 0 },
  note: { fontSize: 12, lineHeight: 16, fontWeight: '500', paddingHorizontal: 12 },
});
