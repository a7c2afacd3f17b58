import { Text, type TextProps } from './Text';

/** A text of the kitchen's display. It is large already: the system's text size enlarges it only a little. */
export const KText = (props: TextProps) => <Text maxFontSizeMultiplier={1.3} {...props} />;
