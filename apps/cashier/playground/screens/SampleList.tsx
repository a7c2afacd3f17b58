/*
 * Lists the sample screens and shows the chosen one in the chosen language, or all of them one
 * after the other. Both ways go through shown, the position in sampleScreens; a sweep merely moves
 * it on by a timer. Crashes come back from the boundary around the sample and are kept under that
 * same position. Writes are held from the first effect until the list is unmounted.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { holdWrites } from '../../api/http/heldWrites';
import { useCurrentLang } from '../../i18n/I18nProvider';
import type { AppLang } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { Pill } from '../../kit/settings/Pill';
import { Segmented } from '../../kit/settings/Segmented';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { Text } from '../../kit/text/Text';
import { FixtureBoundary } from './FixtureBoundary';
import { InLanguage } from './InLanguage';
import { sampleScreens } from './sampleScreens';

const LANGS: readonly AppLang[] = ['ID', 'EN', '中'];
/** So long each one stands while all are looked through. */
const SWEEP_MS = 700;

const CRASHED = 'Crash';
const LOOK_THROUGH = 'Periksa semua';
const LEAD = 'Selama daftar ini terbuka, kasir tidak mengirim apa pun.';

/** Opens one sample at a time, and keeps which have crashed. */
export function SampleList() {
  // The till's language is only where it starts; changing it here leaves the till as it is.
  const [lang, setLang] = useState(useCurrentLang());
  const [shown, setShown] = useState<number | null>(null);
  const [isSweeping, setSweeping] = useState(false);
  const [crashes, setCrashes] = useState<ReadonlyMap<number, string>>(new Map());
  // For as long as the list is open: many a sheet closes first, and then sends what it was asked for.
  useEffect(holdWrites, []);
  // Also what a sample calls on its way out, so closing one by hand during a sweep ends the sweep.
  const close = () => {
    setSweeping(false);
    setShown(null);
  };
  // Without a list of dependencies it runs after every drawing: the old timer is cleared and a
  // full SWEEP_MS begins. With ten samples, positions 0 to 9 take about seven seconds, and after
  // position 9 close ends it.
  useEffect(() => {
    if (!isSweeping || shown === null) return;
    const next = setTimeout(
      () => (shown + 1 < sampleScreens.length ? setShown(shown + 1) : close()),
      SWEEP_MS,
    );
    return () => clearTimeout(next);
  });

  return (
    <View style={styles.list}>
      <Text>{LEAD}</Text>
      <View style={styles.switches}>
        <Segmented options={LANGS.map((id) => ({ id, label: id }))} value={lang} onChange={setLang} />
        <GhostButton
          onPress={() => {
            // Marks of an earlier look would otherwise stand beside samples that are fine now.
            setCrashes(new Map());
            setSweeping(true);
            setShown(0);
          }}
        >
          {LOOK_THROUGH}
        </GhostButton>
      </View>
      <SettingsCard>
        {sampleScreens.map(({ title }, at) => (
          <SettingsRow
            key={title}
            label={title}
            desc={crashes.get(at)}
            badge={crashes.has(at) && <Pill tone="danger">{CRASHED}</Pill>}
            onPress={() => setShown(at)}
            last={at === sampleScreens.length - 1}
          />
        ))}
      </SettingsCard>
      {shown !== null && (
        <FixtureBoundary
          key={shown}
          onCrash={(message) => {
            // A new Map, as React wouldn't draw again for the same one. The key above gives each
            // position its own boundary, so a crash doesn't blank the sample after it.
            setCrashes((known) => new Map(known).set(shown, message));
            // In a sweep the timer goes on to the next sample; opened by hand, the crashed one has
            // nothing left to show or to close.
            if (!isSweeping) close();
          }}
        >
          <InLanguage lang={lang}>{sampleScreens[shown]!.render(close)}</InLanguage>
        </FixtureBoundary>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { gap: 12 },
  switches: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 12 },
});
