import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { IconComponent } from '../icons/I';
import { footerBottomPad } from '../keyboard/aboveKeyboard';
import {
  centredCardShare,
  MODAL_CARD_VIEWPORT_FRACTION,
  MODAL_FRAME_MAX_HEIGHT_PCT,
} from '../keyboard/cardSize';
import { useIsCramped } from '../keyboard/useIsCramped';
import { useKeyboardTop } from '../keyboard/useKeyboardTop';
import { useIsSideways } from '../phone/useIsSideways';
import { noteButtonsGone, noteLeaving } from '../strayPress';
import { useThemeOnly } from '../theme/useTheme';
import { AnimatedModalCard } from './AnimatedModalCard';
import { AppModal } from './AppModal';
import { hasAppModalAbove, useAppModalEntry } from './appModalStack';
import { SheetBody } from './SheetBody';
import { SheetHeader } from './SheetHeader';

export interface ModalSheetProps {
  /** Only for one that stays drawn while it is closed. */
  open?: boolean;
  /** Without it the person can't leave the sheet, such as while it saves. */
  onClose?: () => void;
  /** For a later step of several: the arrow before the title, and the system's back button. */
  onBack?: () => void;
  title: string;
  subtitle?: string;
  titleLines?: number;
  subtitleLines?: number;
  icon?: IconComponent;
  iconTone?: 'gold' | 'rose';
  width?: number;
  maxHeightPct?: number;
  /** By default at the bottom of a narrow window and in the middle of a wide one. */
  anchor?: 'center' | 'bottom';
  /** What stands above the buttons whatever is scrolled, such as why the last press did nothing. */
  notice?: ReactNode;
  /** The buttons, in a row; the main one last. */
  footer?: ReactNode;
  /** Before the title, such as a picture. */
  lead?: ReactNode;
  headerRight?: ReactNode;
  /** False for a body that brings its own list. */
  scroll?: boolean;
  /** False draws the body from edge to edge. */
  padBody?: boolean;
  /** Drawn above the card in the same window. */
  overlay?: ReactNode;
  children?: ReactNode;
}

/** The standard card for a question, a form or a choice. */
export function ModalSheet({ open = true, onClose, ...sheet }: ModalSheetProps) {
  const leave =
    onClose &&
    (() => {
      noteLeaving();
      onClose();
    });
  return (
    <AppModal visible={open} onRequestClose={sheet.onBack ?? leave} label={sheet.title}>
      <SheetCard {...sheet} onClose={leave} />
      {sheet.overlay}
    </AppModal>
  );
}

const NARROW_BELOW = 600;
/** A browser leaves so much of a tall phone: there a sheet may take the whole height. */
const WHOLE_BELOW = 780;
/** How much of a phone on its side title and buttons take, once they stand beside the keys. */
const ASIDE = 0.42;

function SheetCard({ anchor, scroll = true, padBody = true, ...sheet }: Omit<ModalSheetProps, 'open'>) {
  const theme = useThemeOnly();
  const window = useWindowDimensions();
  const insets = useSafeAreaInsets();
  const keyboardTop = useKeyboardTop();
  const isCramped = useIsCramped();
  const isSideways = useIsSideways();
  /** The height of the window in which the keys had no room between title and buttons. */
  const [lowIn, setLowIn] = useState(0);
  const entry = useAppModalEntry();
  const buttons = useRef<View>(null);
  useLayoutEffect(
    () => () => {
      // Where the next one has opened already, presses are meant for that.
      if (entry && buttons.current && !hasAppModalAbove(entry))
        noteButtonsGone(buttons.current.getBoundingClientRect());
    },
    [entry],
  );
  const isBeside = isSideways && !isCramped && lowIn === window.height;
  const narrow = window.width < NARROW_BELOW;
  const atBottom = (anchor ?? (narrow ? 'bottom' : 'center')) === 'bottom';
  const margin = narrow ? 16 : 24;
  const bottom = atBottom ? Math.max(margin, footerBottomPad(insets.bottom, keyboardTop)) : margin;

  const clear = Math.max(insets.top, insets.bottom) + 8;
  const cardWidth = centredCardShare(window.width, MODAL_CARD_VIEWPORT_FRACTION);
  const aside = isBeside && { ...styles.aside, width: Math.round(cardWidth * ASIDE) };
  const size = {
    width: atBottom && narrow ? window.width : isBeside ? cardWidth : Math.min(sheet.width ?? 440, cardWidth),
    maxHeight:
      isBeside || (narrow && window.height < WHOLE_BELOW)
        ? window.height - clear
        : centredCardShare(window.height, sheet.maxHeightPct ?? MODAL_FRAME_MAX_HEIGHT_PCT),
    // With these the card shrinks to the room that the keyboard and the system's bars leave.
    marginTop: clear,
    marginBottom: atBottom ? 0 : clear,
  };
  // On its side a phone has no room to spare.
  const below = sheet.footer || isSideways ? 8 : bottom + 8;
  const padding = padBody && { paddingHorizontal: margin, paddingBottom: below };
  // Rows from edge to edge have no padding of their own to keep them above the system's bar.
  const barBelow = atBottom && !padBody && !sheet.footer && keyboardTop === null ? insets.bottom : 0;
  const head = (
    <SheetHeader
      {...sheet}
      {...(isBeside && { subtitleLines: 5 })}
      margin={isCramped && padding ? 0 : margin}
    />
  );

  return (
    <AnimatedModalCard dismiss={sheet.onClose} anchor={atBottom ? 'bottom' : 'center'}>
      <View
        style={[
          styles.card,
          atBottom && styles.atBottom,
          { backgroundColor: theme.modalSurface, boxShadow: theme.sheetShadow },
          size,
          { paddingBottom: barBelow },
          aside && { paddingLeft: aside.width, paddingTop: 12 },
        ]}
      >
        {!isCramped && <View style={[aside, styles.above]}>{head}</View>}
        {scroll ? (
          // It scrolls along, where it would leave no room for the field that is typed into.
          <SheetBody
            padding={padding}
            head={isCramped && head}
            isWide={isBeside}
            onTight={() => setLowIn(window.height)}
          >
            {sheet.children}
          </SheetBody>
        ) : (
          <View style={[styles.body, padding]}>{sheet.children}</View>
        )}
        <View style={[aside, styles.below]}>
          {sheet.notice ? (
            <View style={[styles.notice, { paddingHorizontal: margin }]}>{sheet.notice}</View>
          ) : null}
          {sheet.footer ? (
            <View
              ref={buttons}
              style={[
                styles.footer,
                isBeside && styles.oneByOne,
                { paddingHorizontal: margin, paddingBottom: bottom },
              ]}
            >
              {sheet.footer}
            </View>
          ) : null}
        </View>
      </View>
    </AnimatedModalCard>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: 24, overflow: 'hidden', flexShrink: 1 },
  atBottom: { borderBottomLeftRadius: 0, borderBottomRightRadius: 0 },
  body: { flexGrow: 0, flexShrink: 1 },
  aside: { position: 'absolute', left: 0 },
  above: { top: 0 },
  below: { bottom: 0 },
  notice: { marginBottom: -12 },
  footer: { flexDirection: 'row', justifyContent: 'flex-end', gap: 8, paddingTop: 16 },
  oneByOne: { flexDirection: 'column' },
});
