import { createContext, useContext } from 'react';
import { type TextProps, Text as ToolkitText } from 'react-native';
import { useThemeOnly } from '../theme/useTheme';
import { drawnTextStyle } from './face';
import { forScreen } from './forScreen';
import { colourOf, type Ink } from './ink';
import { LARGEST_TEXT, useTextScaleFactor } from './textScale';

const InsideText = createContext(false);

export type { TextProps };

function useTextIn(ink: Ink, { style, children, ...props }: TextProps) {
  const nested = useContext(InsideText);
  const factor = useTextScaleFactor();
  const colour = colourOf(ink, useThemeOnly(), nested);
  const drawn = drawnTextStyle(style, factor, nested);
  if (colour && drawn.color === undefined) drawn.color = colour;
  const element = (
    <ToolkitText maxFontSizeMultiplier={LARGEST_TEXT} {...props} style={drawn}>
      {forScreen(children)}
    </ToolkitText>
  );
  return nested ? element : <InsideText.Provider value={true}>{element}</InsideText.Provider>;
}

/** Every text of the application: Inter by weight, the theme's ink, the device's text size. */
export const Text = (props: TextProps) => useTextIn('text', props);
/** Of less weight: what explains or adds to the text beside it. */
export const SubText = (props: TextProps) => useTextIn('textSub', props);
/** Of least weight: hints, times, what is missing. */
export const MutedText = (props: TextProps) => useTextIn('textMuted', props);
