import { type GlyphName, glyphFor } from './glyphs';

/** A drawing by the name that a table holds; an unknown name draws a dot. */
export function Icon(props: {
  name: GlyphName | (string & {});
  size?: number;
  color?: string;
  /** Stroke width. */
  sw?: number;
  fill?: string;
}) {
  const Glyph = glyphFor(props.name);
  return <Glyph size={props.size ?? 22} color={props.color} strokeWidth={props.sw} fill={props.fill} />;
}
