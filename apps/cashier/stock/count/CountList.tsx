import { useDeferredValue, useMemo, useRef, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SearchBox } from '../../kit/form/SearchBox';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { releaseFocus } from '../../kit/releaseFocus';
import { CameraScanSheet, type ScanOutcome } from '../../kit/scan/CameraScanSheet';
import { codeAtEnd } from '../../kit/scan/codeAtEnd';
import type { ScanLine } from '../../kit/scan/ScannedLine';
import { MutedText, SubText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useArrowKeys } from '../../platform/arrowKeys';
import { findByCode } from '../stockRows';
import { CountProgress } from './CountProgress';
import { COUNT_ROW_HEIGHT, CountRow } from './CountRow';
import { reviewCount } from './countDesk';
import type { Counted, CountLine, Shelf } from './countLines';

type Entry = { key: string; line: CountLine } | { key: string; heading: string };

const HEADING_HEIGHT = 40;

/** What is still to count, shelf by shelf; below it what somebody has counted, the latest first. */
export function CountList(props: {
  toCount: readonly Shelf[];
  done: readonly CountLine[];
  counted: ReadonlyMap<string, Counted>;
  chosenId: string | undefined;
  query: string;
  onQuery: (query: string) => void;
  onChoose: (line: CountLine) => void;
  /** One more of what lies before the camera. */
  onCamera: (code: string) => ScanOutcome;
  /** The same for a code that was typed or came from a scanner. */
  onCode: (code: string) => void;
  lineOf: (key: string) => ScanLine | null;
  onMinusOne: (key: string) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  const [scanning, setScanning] = useState(false);
  const list = useRef<FlatList<Entry>>(null);
  useArrowKeys(list);
  const { toCount, done, counted, query, onQuery } = props;
  const wanted = useDeferredValue(query.trim().toLowerCase());
  const { entries, offsets } = useMemo(
    () => listed(toCount, done, wanted, { done: t('count.done'), none: t('count.noCategory') }),
    [toCount, done, wanted, t],
  );
  const lines = entries.flatMap((entry) => ('line' in entry ? entry.line : []));
  const submit = (typed: string) => {
    if (typed === '') return;
    const rows = [...toCount.flatMap((shelf) => shelf.lines), ...done].map(({ row }) => row);
    const isKnown = (code: string) => findByCode(rows, code) !== undefined;
    const code = codeAtEnd(typed, isKnown) ?? typed;
    const [only, ...others] = lines;
    // A scanner is quicker than the list, which may still show what the word before its code has found.
    const isShown = code === typed || wanted === typed.toLowerCase();
    if (!isKnown(code) && isShown && only && others.length === 0) {
      onQuery('');
      releaseFocus();
      props.onChoose(only);
    } else props.onCode(code);
  };
  return (
    <View style={styles.list}>
      <CountProgress />
      <View style={styles.search}>
        <SearchBox value={query} onChange={onQuery} onSubmit={submit} label={t('stock.search')} />
        {isPhone && (
          <Press
            label={t('scan.title')}
            onPress={() => setScanning(true)}
            style={[styles.scan, { backgroundColor: theme.surface }]}
          >
            <I.Scan />
          </Press>
        )}
        {/* Its large button stands where the pad is now. */}
        {!isPhone && props.chosenId !== undefined && counted.size > 0 && (
          <GhostButton onPress={() => void reviewCount()}>{t('count.review')}</GhostButton>
        )}
      </View>
      <FlatList
        ref={list}
        data={entries}
        keyExtractor={({ key }) => key}
        renderItem={({ item }) =>
          'line' in item ? (
            <CountRow
              line={item.line}
              counted={counted.get(item.key)}
              selected={item.key === props.chosenId}
              onPress={props.onChoose}
            />
          ) : (
            <SubText numberOfLines={1} role="heading" style={styles.heading}>
              {item.heading}
            </SubText>
          )
        }
        getItemLayout={(_, index) => ({
          length: offsets[index + 1]! - offsets[index]!,
          offset: offsets[index]!,
          index,
        })}
        initialNumToRender={14}
        windowSize={7}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.rows}
        ListEmptyComponent={<MutedText style={styles.empty}>{t('stock.noneFound')}</MutedText>}
      />
      <CameraScanSheet
        open={scanning}
        onClose={() => setScanning(false)}
        onCode={(code) => {
          const outcome = props.onCamera(code);
          if (outcome.kind === 'opened') setScanning(false);
          return outcome;
        }}
        lineOf={props.lineOf}
        onMinusOne={props.onMinusOne}
      />
    </View>
  );
}

function listed(
  toCount: readonly Shelf[],
  done: readonly CountLine[],
  wanted: string,
  names: { done: string; none: string },
) {
  const entries: Entry[] = [];
  const add = (key: string, heading: string, lines: readonly CountLine[]) => {
    const found = wanted ? lines.filter((line) => matches(line, wanted)) : lines;
    if (found.length === 0) return;
    entries.push({ key, heading }, ...found.map((line) => ({ key: line.key, line })));
  };
  for (const { id, name, lines } of toCount) add(`shelf-${id}`, name || names.none, lines);
  add('done', names.done, done);
  const offsets = [0];
  for (const entry of entries) {
    offsets.push(offsets.at(-1)! + ('line' in entry ? COUNT_ROW_HEIGHT : HEADING_HEIGHT));
  }
  return { entries, offsets };
}

const matches = ({ name, row, size }: CountLine, wanted: string): boolean =>
  name.toLowerCase().includes(wanted) || [...row.codes, ...size.codes].some((code) => code.includes(wanted));

const styles = StyleSheet.create({
  list: { flex: 1, minHeight: 0 },
  search: { height: 44, flexDirection: 'row', gap: 8, marginHorizontal: 8, marginBottom: 4 },
  scan: { width: 44, height: 44, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  heading: {
    height: HEADING_HEIGHT,
    paddingTop: 14,
    paddingHorizontal: 16,
    fontSize: 14,
    lineHeight: 20,
    fontWeight: '600',
  },
  rows: { paddingBottom: 84 },
  empty: { paddingTop: 64, paddingHorizontal: 24, fontSize: 15, lineHeight: 21, textAlign: 'center' },
});
