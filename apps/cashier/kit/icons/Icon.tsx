import { useThemeOnly } from '../theme/useTheme';
import { type GlyphName, glyphFor } from './glyphs';

export function Icon(props: { name: GlyphName | (string & {}); size?: number; color?: string; sw?: number }) {
  const { text } = useThemeOnly();
  const Glyph = glyphFor(props.name);
  return <Glyph size={props.size ?? 22} color={props.color ?? text} strokeWidth={props.sw ?? 1.8} />;
}
