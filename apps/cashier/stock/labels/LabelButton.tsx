/*
 * Shows a button that asks for a number of copies and queues that many labels for one size of an
 * item. It is there only while a printer is active and `labelOf` finds something to print.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { getActivePrinter, useStationPairings } from '../../printer/registry';
import { printLabels } from './itemLabel';
import { labelOf } from './labelOf';

/** Price labels for the shelf, as many as somebody asks for. */
export function LabelButton({ itemId, variantId }: { itemId: string; variantId: string }) {
  const t = useT();
  const locale = useLocale();
  const [asks, setAsks] = useState(false);
  // The result isn't needed: the hook makes the button render again when pairings change, so that
  // the plain read below is made anew.
  useStationPairings();
  const hasPrinter = getActivePrinter() !== null;
  const label = labelOf(useCatalog().itemsById.get(itemId), variantId, locale);
  // Has to stay below all the hooks, `useCatalog` included, as React needs them called in the same
  // order each time.
  if (!hasPrinter || !label) return null;
  return (
    <>
      <Press label={t('label.print')} onPress={() => setAsks(true)} style={styles.button}>
        <I.Tag size={20} />
      </Press>
      <PadEntrySheet
        open={asks}
        onClose={() => setAsks(false)}
        title={t('label.copies')}
        subtitle={label.name}
        mode="count"
        max={500}
        initial="1"
        replaceOnType
        primaryLabel={t('label.submit')}
        onSubmit={(text) => {
          setAsks(false);
          // `printLabels` splits large numbers into jobs: 120 copies become 50, 50 and 20.
          printLabels(t, label, Number(text));
        }}
      />
    </>
  );
}

const styles = StyleSheet.create({
  button: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
