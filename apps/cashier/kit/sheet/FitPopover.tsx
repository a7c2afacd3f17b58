/*
 * Shows a card at its anchor and keeps it inside the container. The container's size is known only
 * after its layout, so the card is drawn unfitted first; onLayout then stores the size, and
 * fitPopover works out place and size from it. Events of the scroll area are gathered into one
 * state for the caller.
 */
import { type ReactNode, type Ref, useEffect, useRef, useState } from 'react';
import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { onBackButton } from '../../platform/backButton';
import { AppModalEntryContext, closeTopAppModal, useOpenEntry } from '../modal/appModalStack';
import { Press } from '../Press';
import { fitPopover } from './popoverPlace';

export interface ScrollState {
  y: number;
  contentH: number;
  viewH: number;
}

/** A card beside the control that opened it. Fills its parent, where a tap beside the card closes it. */
export function FitPopover(props: {
  /** The card's edges, measured from those of the container. */
  anchor: { top?: number; bottom?: number; left?: number; right?: number };
  width: number;
  minHeight?: number;
  onClose: () => void;
  closeLabel: string;
  testID: string;
  scrollTestID?: string;
  cardStyle?: StyleProp<ViewStyle>;
  header?: ReactNode;
  footer?: ReactNode;
  children?: ReactNode;
  gap?: number;
  scrollRef?: Ref<ScrollView>;
  onScrollState?: (state: ScrollState) => void;
}) {
  const { anchor, width, gap = 0, testID } = props;
  const entry = useOpenEntry(props.onClose);
  // Back closes the topmost modal, so one opened above this card goes before it. Registered once
  // for the card's whole life.
  useEffect(() => onBackButton(closeTopAppModal), []);

  const [container, setContainer] = useState({ width: 0, height: 0 });
  // Null while the height is 0; the card then takes its plain width, at most 92%. Otherwise the
  // result comes after the anchor in the styles and overrides it.
  const fit = fitPopover({
    containerW: container.width,
    containerH: container.height,
    top: anchor.top,
    bottom: anchor.bottom,
    width,
    minHeight: props.minHeight,
  });

  // A ref, so that scrolling doesn't render the card again. Each event brings one number and the
  // merge keeps the other two, which are 0 until first told.
  const scrolled = useRef<ScrollState>({ y: 0, contentH: 0, viewH: 0 });
  const report = (change: Partial<ScrollState>) => {
    scrolled.current = { ...scrolled.current, ...change };
    props.onScrollState?.(scrolled.current);
  };

  return (
    <AppModalEntryContext value={entry}>
      <View
        style={StyleSheet.absoluteFill}
        onLayout={({ nativeEvent: { layout } }) => {
          // Changes below one point, such as 600 to 600.4, are passed over to spare a render.
          const moved = Math.max(
            Math.abs(layout.width - container.width),
            Math.abs(layout.height - container.height),
          );
          if (moved >= 1) setContainer(layout);
        }}
      >
        <Press label={props.closeLabel} onPress={props.onClose} style={StyleSheet.absoluteFill} />
        <View
          testID={testID}
          style={[props.cardStyle, styles.card, { gap }, anchor, fit ?? { width, maxWidth: '92%' }]}
        >
          {props.header}
          {props.children ? (
            <ScrollView
              ref={props.scrollRef}
              testID={props.scrollTestID ?? `${testID}-scroll`}
              style={styles.scroll}
              contentContainerStyle={{ gap }}
              keyboardShouldPersistTaps="handled"
              scrollEventThrottle={32}
              onScroll={({ nativeEvent }) => report({ y: nativeEvent.contentOffset.y })}
              onContentSizeChange={(_width, contentH) => report({ contentH })}
              onLayout={({ nativeEvent }) => report({ viewH: nativeEvent.layout.height })}
            >
              {props.children}
            </ScrollView>
          ) : null}
          {props.footer}
        </View>
      </View>
    </AppModalEntryContext>
  );
}

/**
 * The scroll area is as high as its content and gives way when the card reaches its greatest
 * height, so header and footer keep theirs.
 */
const styles = StyleSheet.create({
  card: { position: 'absolute' },
  scroll: { flexGrow: 0, flexShrink: 1 },
});
