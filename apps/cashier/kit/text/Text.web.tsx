import { useContext } from 'react';
import { type TextProps, Text as ToolkitText } from 'react-native';
import TextAncestorContext from 'react-native-web/dist/exports/Text/TextAncestorContext';
import { fixedStyle } from '../fixedStyle';
import { createLooks } from '../looks';
import { useThemeOnly } from '../theme/useTheme';
import { drawnTextStyle } from './face';
import { fitToRoom } from './fitToRoom';
import { forScreen } from './forScreen';
import { colourOf, type Ink } from './ink';
import { useTextScaleFactor } from './textScale';

export type { TextProps };

function useTextIn(ink: Ink, props: TextProps) {
  const nested = useContext(TextAncestorContext);
  const factor = useTextScaleFactor();
  const colour = colourOf(ink, useThemeOnly(), nested);
  const { style } = props;
  const lines = props.ellipsizeMode === 'clip' ? UNCUT : (props.numberOfLines ?? 0);
  const children = forScreen(props.children);
  const fit = props.adjustsFontSizeToFit && { ref: fitToRoom(props.minimumFontScale) };
  const isFitted = fit && lines === 1;
  if (!isPlain(props)) {
    const drawn = drawnTextStyle(style, factor, nested);
    if (isFitted) Object.assign(drawn, NO_DOTS);
    if (colour && drawn.color === undefined) drawn.color = colour;
    return (
      <ToolkitText {...props} {...(fit as object)} style={fixedStyle(drawn)}>
        {children}
      </ToolkitText>
    );
  }
  if (nested) return <span {...looksFor(lines, factor, nested, colour)(style)}>{children}</span>;
  const element = (
    <div dir="auto" {...fit} {...looksFor(isFitted ? FITTED : lines, factor, nested, colour)(style)}>
      {children}
    </div>
  );
  if (typeof children === 'string' || typeof children === 'number') return element;
  return <TextAncestorContext value={true}>{element}</TextAncestorContext>;
}

/** Every text of the application: Inter by weight, the theme's ink, the device's text size. */
export const Text = (props: TextProps) => useTextIn('text', props);
/** Of less weight: what explains or adds to the text beside it. */
export const SubText = (props: TextProps) => useTextIn('textSub', props);
/** Of least weight: hints, times, what is missing. */
export const MutedText = (props: TextProps) => useTextIn('textMuted', props);

/** `allowFontScaling` and `maxFontSizeMultiplier` are for the system's text size, of which a browser's texts know nothing. */
const PLAIN = new Set([
  'style',
  'children',
  'numberOfLines',
  'ellipsizeMode',
  'allowFontScaling',
  'maxFontSizeMultiplier',
  'adjustsFontSizeToFit',
  'minimumFontScale',
]);

/** The browser's own element does for these; the toolkit's takes ten times as long, and most of a screen is text. */
function isPlain(props: TextProps): boolean {
  for (const name in props) if (!PLAIN.has(name)) return false;
  return true;
}

/** One line that what it stands in cuts off at worst. A text that is cut itself is painted by itself, which takes longer. */
const UNCUT = -1;
/** One line that is drawn smaller where it is too long, and ends in dots only where that isn't enough. */
const FITTED = -2;

const looks = new Map<string, ReturnType<typeof createLooks>>();

function looksFor(lines: number, factor: number, nested: boolean, colour: string | undefined) {
  const name = `${lines} ${factor} ${nested} ${colour}`;
  let found = looks.get(name);
  if (!found) {
    found = createLooks((style) => ({
      ...(nested ? RUN : TEXT),
      ...(colour && { color: colour }),
      ...(lines === UNCUT && NO_BREAK),
      ...(lines === 1 && ONE_LINE),
      ...(lines === FITTED && { ...ONE_LINE, ...NO_DOTS }),
      ...(lines > 1 && { ...MORE_LINES, WebkitLineClamp: lines }),
      ...drawnTextStyle(style, factor, nested),
    }));
    looks.set(name, found);
  }
  return found;
}

const RUN = { boxSizing: 'border-box', position: 'relative' } as const;
const TEXT = {
  ...RUN,
  fontSize: 14,
  fontWeight: '400',
  textAlign: 'start',
  whiteSpace: 'pre-wrap',
  wordWrap: 'break-word',
} as object;
const NO_BREAK = { maxWidth: '100%', whiteSpace: 'nowrap', wordWrap: 'normal' } as object;
const ONE_LINE = { ...NO_BREAK, overflow: 'hidden', textOverflow: 'ellipsis' } as object;
/** A browser rounds widths, and for a fraction of a pixel too much it would hide the last digits of an amount. */
const NO_DOTS = { textOverflow: 'clip' } as object;
const MORE_LINES = {
  display: '-webkit-box',
  maxWidth: '100%',
  // As on a device: one long word must not push aside what stands beside it.
  minWidth: 0,
  overflow: 'clip',
  textOverflow: 'ellipsis',
  WebkitBoxOrient: 'vertical',
} as object;
