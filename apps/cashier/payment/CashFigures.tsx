/*
 * Draws two blocks, the amount received and the change or shortfall, and splits the given width
 * between them. The received amount stays a string until it is shown or reckoned with, so that
 * nothing typed can be told from a typed zero. The blocks share no state; both are worked out from
 * the props on each render.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { SmallChangeNotes } from './ChangeNotes';
import { computeChangeBreakdown } from './changeBreakdown';
import { FittedAmount } from './FittedAmount';

interface Figures {
  due: number;
  received: string;
  width: number;
  isPhone: boolean;
}

/** What the guest handed over, and what goes back. */
export function CashFigures({ due, received, width, isPhone }: Figures) {
  // Side by side, the left block takes 39.5% of the width, up to 246. A width of 600 gives 237;
  // 700 would give about 277 and is held at 246.
  const got = isPhone ? width : Math.min(246, Math.round(width * 0.395));
  // The 12 is the gap in styles.row and must change with it: 600 - 237 - 12 leaves 351.
  const back = isPhone ? width : width - got - 12;
  return (
    <View style={isPhone ? styles.stack : styles.row}>
      <Received received={received} width={got} isPhone={isPhone} />
      <Change due={due} received={received} width={back} />
    </View>
  );
}

/**
 * Number('') is 0, so an empty entry is drawn as a zero in the chip's border colour, while a typed
 * '0' takes the text colour.
 */
function Received({ received, width, isPhone }: Omit<Figures, 'due'>) {
  const t = useT();
  const theme = useThemeOnly();
  return (
    <View style={[styles.block, isPhone && styles.line, { width, borderWidth: 2, borderColor: theme.brand }]}>
      <Text style={[styles.label, { color: theme.textSub }]}>{t('paysheet.received')}</Text>
      <View style={styles.typed}>
        <FittedAmount
          amount={Number(received)}
          size={isPhone ? 30 : 42}
          room={isPhone ? 200 : width - 48}
          color={received ? theme.text : theme.chipBorder}
        />
        <View style={[styles.cursor, isPhone && styles.lowCursor, { backgroundColor: theme.brand }]} />
      </View>
    </View>
  );
}

function Change({ due, received, width }: Omit<Figures, 'isPhone'>) {
  const t = useT();
  const theme = useThemeOnly();
  // Negative means too little: 50000 against a due of 42000 gives 8000 back, while 40000 gives
  // -2000 and shows 2000 as short.
  const change = Number(received) - due;
  // Without this, an empty entry would count as 0 and the whole due would show as short. With
  // nothing due it falls through to a change of 0.
  if (received === '' && due > 0) {
    return (
      <View style={[styles.block, { width, backgroundColor: theme.chip }]}>
        <Text style={[styles.label, { color: theme.textSub }]}>{t('paysheet.change')}</Text>
        <Text style={[styles.hint, { color: theme.textMuted }]}>{t('paysheet.changeHint')}</Text>
      </View>
    );
  }
  const tone = change < 0 ? theme.tonesGold : theme.tonesGreen;
  // Counts denominations, not single notes. More than two of them move from beside the label to
  // below the amount, which shrinks from 60 to 40 to make room.
  const manyNotes = change > 0 && computeChangeBreakdown(change).notes.length > 2;
  return (
    <View style={[styles.block, { width, backgroundColor: tone.bg }]}>
      <View style={styles.top}>
        <Text style={[styles.label, { color: tone.fg }]}>
          {t(change < 0 ? 'paysheet.short' : 'paysheet.change')}
        </Text>
        {change > 0 && !manyNotes && <SmallChangeNotes change={change} color={tone.fg} />}
      </View>
      <FittedAmount
        amount={Math.abs(change)}
        size={manyNotes ? 40 : 60}
        room={width - 40}
        color={tone.fg}
        symbolColor={tone.fg}
      />
      {manyNotes && <SmallChangeNotes change={change} color={tone.fg} />}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 12 },
  stack: { gap: 8 },
  block: {
    height: 124,
    justifyContent: 'space-between',
    paddingHorizontal: 20,
    paddingTop: 16,
    paddingBottom: 12,
    borderRadius: 18,
  },
  line: { height: 60, flexDirection: 'row', alignItems: 'center', paddingTop: 0, paddingBottom: 0 },
  top: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center', minHeight: 20 },
  label: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  hint: { fontSize: 15, lineHeight: 20 },
  typed: { flexDirection: 'row', alignItems: 'center' },
  cursor: { width: 2, height: 38, marginLeft: 5, borderRadius: 1 },
  lowCursor: { height: 28 },
});
