/*
 * Draws PIN entry from values and callbacks alone: the typed PIN, its errors and the busy state
 * all belong to the caller. Three pieces share one set of props, namely the entered part, the keys
 * and the foot. PinColumn stacks them, while PinColumns puts the keys in a second column of equal
 * width. Heights and gaps come from the metrics, so a caller can tighten the layout without
 * touching the pieces.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Numpad } from '../../kit/pad/Numpad';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { AnimatedView } from '../../platform/animated';
import { PIN_KEY_HEIGHT, type PinColumnMetrics } from './gateLayout';
import { PinDots } from './PinDots';

interface PinColumnProps {
  metrics: PinColumnMetrics;
  /** Where the screen's own title doesn't say it. */
  title?: string;
  label: string;
  /**
   * Just its length reaches the boxes, so the digits themselves are never drawn.
   */
  pin: string;
  /**
   * Goes to the keys, and also takes away the mark on the box that would be next.
   */
  disabled?: boolean;
  wrong?: boolean;
  message?: string;
  /**
   * Moves the row of boxes alone; the label above and the message below stand still.
   */
  shakeStyle?: object;
  footer?: ReactNode;
  keyHeight?: number;
  onDigit: (digit: string) => void;
  onBackspace: () => void;
  onClear: () => void;
  /** Enter on a connected keyboard, where a PIN isn't taken by itself. */
  onEnter?: () => void;
}

/** Who, the four boxes, what went wrong, and the keys. */
export const PinColumn = (props: PinColumnProps) => (
  <View style={{ paddingVertical: props.metrics.padV }}>
    <PinEntered {...props} />
    <View style={{ marginTop: props.metrics.keypadGap }}>
      <PinKeys {...props} />
    </View>
    <PinFoot {...props} />
  </View>
);

/** For a low window: the keys stand beside all else. */
export const PinColumns = ({ children, ...props }: PinColumnProps & { children: ReactNode }) => (
  <View style={styles.columns}>
    <View style={styles.column}>
      {children}
      <PinEntered {...props} />
      <PinFoot {...props} />
    </View>
    <View style={styles.column}>
      <PinKeys {...props} />
    </View>
  </View>
);

/**
 * Returns a fragment, so its parts are direct children of either column and can follow the
 * children that PinColumns puts above them. The alert stays mounted with an empty text and its row
 * has a minimum height, so a one-line message that fits in it doesn't push the keys down.
 */
function PinEntered(props: PinColumnProps) {
  const theme = useThemeOnly();
  const { metrics: m } = props;
  return (
    <>
      {props.title && (
        <View style={[styles.header, { height: m.headerHeight }]}>
          <Text role="heading" aria-level={2} numberOfLines={m.nameLines} style={styles.name}>
            {props.title}
          </Text>
        </View>
      )}
      <MutedText
        numberOfLines={1}
        style={[styles.label, { marginTop: m.labelGap, height: m.labelRowHeight }]}
      >
        {props.label}
      </MutedText>
      <AnimatedView style={[{ marginTop: m.boxesGap }, props.shakeStyle]}>
        <PinDots filled={props.pin.length} height={m.boxHeight} wrong={props.wrong} off={props.disabled} />
      </AnimatedView>
      <View style={[styles.status, { marginTop: m.statusGap, minHeight: m.statusHeight }]}>
        <Text role="alert" numberOfLines={2} style={[styles.message, { color: theme.tonesRose.fg }]}>
          {props.message ?? ''}
        </Text>
      </View>
    </>
  );
}

/**
 * Both layouts take their keys from here. Without a keyHeight of its own a caller gets
 * PIN_KEY_HEIGHT.
 */
const PinKeys = (props: PinColumnProps) => (
  <Numpad
    leftKey={{ k: 'clear' }}
    keyHeight={props.keyHeight ?? PIN_KEY_HEIGHT}
    disabled={props.disabled}
    onDigit={props.onDigit}
    onBackspace={props.onBackspace}
    onClear={props.onClear}
    keyboard={{ onEnter: props.onEnter }}
  />
);

/**
 * Room is kept even without a footer: 2 hint lines of 17 would hold 34 free, so the column keeps
 * its height when a hint comes or goes.
 */
const PinFoot = ({ metrics: m, footer }: PinColumnProps) => (
  <View style={{ marginTop: m.hintGap, minHeight: m.hintLines * m.hintLineHeight }}>{footer}</View>
);

const styles = StyleSheet.create({
  columns: { flexDirection: 'row', gap: 24 },
  column: { flex: 1 },
  header: { justifyContent: 'flex-end', paddingBottom: 2 },
  name: { fontSize: 22, lineHeight: 26, fontWeight: '700', textAlign: 'center' },
  label: { fontSize: 15, lineHeight: 20, textAlign: 'center' },
  status: { alignItems: 'center', justifyContent: 'center' },
  message: { fontSize: 13, lineHeight: 16, fontWeight: '600', textAlign: 'center' },
});
