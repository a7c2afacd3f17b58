import { memo, useMemo, useRef, useState } from 'react';
import { AppRegistry, Pressable, ScrollView, StyleSheet, Text, TextInput, View } from 'react-native';

const NAMES = Array.from({ length: 20_000 }, (_, index) => `Barang ${index + 1}`);
const IN_SMALL = NAMES.map((name) => name.toLowerCase());
const SHOWN = 24;
const LINES = 200;

/** The lines hear of a tap, and the tiles needn't. */
let addLine: (name: string) => void = () => {};

const Tile = memo(({ name }: { name: string }) => (
  <Pressable
    role="button"
    aria-label={`${name}, Rp 18.000`}
    style={styles.tile}
    onPress={() => addLine(name)}
  >
    <Text>{name}</Text>
  </Pressable>
));

const Line = memo(({ name }: { name: string }) => (
  <View aria-label={`Ubah ${name}`} style={styles.line}>
    <Text>{name}</Text>
  </View>
));

function Menu() {
  const [query, setQuery] = useState('');
  const found = useMemo(() => {
    const wanted = query.toLowerCase();
    const names: string[] = [];
    for (let at = 0; at < NAMES.length && names.length < SHOWN; at++) {
      if (IN_SMALL[at]!.includes(wanted)) names.push(NAMES[at]!);
    }
    return names;
  }, [query]);
  return (
    <View style={styles.half}>
      <TextInput role="searchbox" value={query} onChangeText={setQuery} />
      <View style={styles.tiles}>
        {found.map((name) => (
          <Tile key={name} name={name} />
        ))}
      </View>
    </View>
  );
}

function Lines() {
  const [lines, setLines] = useState(() => NAMES.slice(0, LINES));
  const list = useRef<ScrollView>(null);
  addLine = (name) => setLines((all) => [...all, name]);
  return (
    <ScrollView ref={list} style={styles.half} onContentSizeChange={() => list.current?.scrollToEnd()}>
      {lines.map((name, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: lines are only added
        <Line key={at} name={name} />
      ))}
    </ScrollView>
  );
}

/** The least that a till could be: a search field, plain tiles and plain lines. Nothing built on the toolkit is quicker. */
const Floor = () => (
  <View style={styles.page}>
    <Menu />
    <Lines />
  </View>
);

const styles = StyleSheet.create({
  page: { height: 800, flexDirection: 'row' },
  half: { flex: 1 },
  tiles: { flexDirection: 'row', flexWrap: 'wrap' },
  tile: { width: 200, height: 72 },
  line: { height: 56 },
});

AppRegistry.registerComponent('floor', () => Floor);
AppRegistry.runApplication('floor', { rootTag: document.getElementById('root') });
