import { createContext, useContext } from 'react';
import { type TextProps, Text as ToolkitText } from 'react-native';
import { useThemeOnly } from '../theme/useTheme';
import { drawnTextStyle } from './face';
import { forScreen } from './forScreen';
import { LARGEST_TEXT, useTextScaleFactor } from './textScale';

const InsideText = createContext(false);

export type { TextProps };

/** Every text of the application: Inter by weight, the theme's ink, the device's text size. */
export function Text({ style, children, ...props }: TextProps) {
  const nested = useContext(InsideText);
  const factor = useTextScaleFactor();
  const { text } = useThemeOnly();
  const drawn = drawnTextStyle(style, factor, nested);
  if (!nested && drawn.color === undefined) drawn.color = text;
  const element = (
    <ToolkitText maxFontSizeMultiplier={LARGEST_TEXT} {...props} style={drawn}>
      {forScreen(children)}
    </ToolkitText>
  );
  return nested ? element : <InsideText.Provider value={true}>{element}</InsideText.Provider>;
}
