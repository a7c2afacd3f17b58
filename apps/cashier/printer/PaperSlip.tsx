import { type ReactNode, useMemo } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { ReceiptQr } from '../kit/media/ReceiptQr';
import { Text } from '../kit/text/Text';
import { useTextScaleFactor } from '../kit/text/textScale';
import { RECEIPT_WIDTH_80_42 } from './escpos';
import { decodeEscpos, type SlipLine } from './escposPreview';
import { pictureUri } from './pictureUri';
import { COLUMN_DOTS } from './rasterTextLine';

/** Paper is white in the dark, too. */
const PAPER = { ground: '#FFFFFF', ink: '#0F172A', second: '#5B6B82', rule: '#CBD5E1' };
const MONO = 'JetBrainsMono_500Medium';
/** Of its size: how far a character of the face above reaches. */
const ADVANCE = 0.6;
const MARGIN = 16;

/** In whole points, which browsers round each character to. */
const advanceOf = (columns: number) => (columns > RECEIPT_WIDTH_80_42 ? 6 : 7);
export const slipWidth = (columns: number) => columns * advanceOf(columns) + 2 * MARGIN;

/** A slip as it comes out of the printer, line by line. */
export function PaperSlip({ bytes, columns }: { bytes: Uint8Array; columns: number }) {
  const lines = useMemo(() => trimmed(decodeEscpos(bytes)), [bytes]);
  // The paper stays as wide as it is, however large the device's text.
  const size = advanceOf(columns) / ADVANCE / useTextScaleFactor();
  const width = slipWidth(columns);
  const dot = advanceOf(columns) / COLUMN_DOTS;
  return (
    <View style={[styles.paper, { width }]}>
      {lines.map((line, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a printed slip doesn't change
        <Line key={at} line={line} size={size} dot={dot} width={width - 2 * MARGIN} />
      ))}
    </View>
  );
}

/** The feed before the cut is only there for the knife. */
function trimmed(lines: SlipLine[]): SlipLine[] {
  const isSeen = ({ text }: SlipLine) => text.trim() !== '' && text !== '[CUT]';
  return lines.slice(lines.findIndex(isSeen), lines.findLastIndex(isSeen) + 1);
}

const SIDES = { left: 'flex-start', center: 'center', right: 'flex-end' } as const;

function Line(props: { line: SlipLine; size: number; dot: number; width: number }) {
  const { line, size, width } = props;
  const { picture } = line;
  if (picture) {
    const dots = picture.rowBytes * 8;
    // A logo may be some dots wider than the columns.
    const dot = Math.min(props.dot, width / dots);
    return (
      <Image
        source={{ uri: pictureUri(picture) }}
        style={{ width: dots * dot, height: picture.height * dot, alignSelf: SIDES[line.align] }}
        resizeMode="stretch"
      />
    );
  }
  if (line.text === '[CUT]') return <View style={styles.cut} />;
  const code = line.marker && /^\[QR: (.*)\]$/.exec(line.text)?.[1];
  if (code) {
    return (
      <View style={styles.code}>
        <ReceiptQr url={code} size={width / 2} label={code} />
      </View>
    );
  }
  const high = line.double ? size * 2 : size;
  return (
    <Text
      allowFontScaling={false}
      style={[
        styles.line,
        { fontSize: high, lineHeight: high * 1.36, textAlign: line.align },
        line.tall && { transform: [{ scaleY: 2 }], transformOrigin: 'top', marginBottom: high * 1.36 },
        line.bold && styles.bold,
      ]}
    >
      {line.text ? inColumns(line.text, high) : ' '}
    </Text>
  );
}

/** The device draws them as wide as they are high, a printer as wide as two letters. */
const SQUARE = /([\u2e80-\u9fff\uac00-\ud7a3\uf900-\ufaff\uff01-\uff60]+)/;

const inColumns = (text: string, size: number): ReactNode =>
  SQUARE.test(text)
    ? text.split(SQUARE).map((part, at) =>
        at % 2 === 0 ? (
          part
        ) : (
          // biome-ignore lint/suspicious/noArrayIndexKey: a printed slip doesn't change
          <Text key={at} style={{ letterSpacing: (2 * ADVANCE - 1) * size }}>
            {part}
          </Text>
        ),
      )
    : text;

const styles = StyleSheet.create({
  paper: {
    paddingHorizontal: MARGIN,
    paddingVertical: 20,
    backgroundColor: PAPER.ground,
    boxShadow: '0px 2px 10px rgba(15,23,42,0.08)',
  },
  // Beyond the margin, so that rounding never breaks a full line.
  line: {
    fontFamily: MONO,
    color: PAPER.ink,
    marginRight: -MARGIN / 2,
    marginLeft: -MARGIN / 2,
    paddingLeft: MARGIN / 2,
  },
  bold: { textShadowColor: PAPER.ink, textShadowRadius: 0.5 },
  code: { alignItems: 'center' },
  cut: { marginVertical: 12, borderTopWidth: 1, borderStyle: 'dashed', borderColor: PAPER.rule },
});
