import Type, { type Static } from 'typebox';
import { Written } from '../titipan/titipan.ts';
import { TitipanRow } from '../titipan/titipanRow.ts';

export const TitipanLinesReady = Type.Object({
  ...Written,
  /** How much of the goods is ready after this write. */
  goods_ready_qty: Type.Union([Type.Number({ minimum: 0 }), Type.String({ pattern: '^\\d+([.]\\d+)?$' })]),
  /** Takes the mark back. */
  release: Type.Optional(Type.Literal(true)),
});
export type TitipanLinesReady = Static<typeof TitipanLinesReady>;

export const MarkedReady = Type.Object({
  ...TitipanRow.properties,
  /** A mark without a connection that came too late to count: somebody has marked, fetched or ended it since. */
  ignored: Type.Optional(Type.Enum(['newer_mark', 'closed'])),
});
export type MarkedReady = Static<typeof MarkedReady>;
