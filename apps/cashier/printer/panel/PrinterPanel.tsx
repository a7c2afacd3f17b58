/*
 * Draws the printer settings of this device from two live sources, the registry of paired and
 * known printers and the queue of print jobs. The outlet's vertical and `isDisplay` together
 * decide which roles a card offers, whether paper settings and the missing receipt printer note
 * appear, and what kind of setup the wizard runs. Without a printer, an empty state takes the
 * place of the cards. Both that state and the button below the cards open the same wizard sheet,
 * which stays mounted and is steered by one flag.
 */
import { isShopVertical, type Vertical } from '@meradin/domain/outlet/vertical';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryButton } from '../../kit/controls/PrimaryButton';
import { I } from '../../kit/icons/I';
import { Note } from '../../kit/settings/Note';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { usePrintJobs } from '../queue';
import { useKnownPrinters, useStationPairings } from '../registry';
import { listPrinters, type PrinterRole, printerOfRole } from '../roles';
import { PrinterWizardSheet } from '../setup/PrinterWizardSheet';
import { PaperSettings } from './PaperSettings';
import { PrinterCard } from './PrinterCard';
import { PrintQueuePanel } from './PrintQueuePanel';

/**
 * The roles that a card offers as choices. `isDisplay` is tested first, so a display gets the
 * kitchen role alone, even in a shop; only then does the vertical choose between the two cashier
 * lists.
 */
const CAFE_ROLES: readonly PrinterRole[] = ['receipt', 'kitchen'];
const SHOP_ROLES: readonly PrinterRole[] = ['receipt'];
const KITCHEN_ROLES: readonly PrinterRole[] = ['kitchen'];

/** The printers of this device, what they are for, and what they print now. A kitchen's display prints only tickets. */
export function PrinterPanel({ isDisplay = false }: { isDisplay?: boolean }) {
  const t = useT();
  const pairings = useStationPairings();
  // Built from the pairings as well as the known printers, whereas the note about a missing
  // receipt printer looks at the pairings alone. So cards can be listed while that note still
  // shows.
  const printers = listPrinters(pairings, useKnownPrinters());
  // Jobs count separately from printers: with no printer left but one job in the queue, the empty
  // state and the queue are both shown, so the waiting slip stays visible.
  const jobs = usePrintJobs();
  // Until an outlet is known, the panel takes it for 'fnb'.
  const vertical = useTillOutlet()?.vertical ?? 'fnb';
  const hasKitchen = !isShopVertical(vertical);
  const [isAdding, setAdding] = useState(false);
  const add = () => setAdding(true);
  return (
    <View style={styles.panel}>
      {printers.length === 0 ? (
        <NoPrinter vertical={vertical} onAdd={add} />
      ) : (
        <>
          {!isDisplay && !printerOfRole(pairings, 'receipt') && (
            <Note tone="gold">{t('printerCard.noReceiptPrinter')}</Note>
          )}
          {printers.map((printer) => (
            <PrinterCard
              key={printer.device.id}
              printer={printer}
              roles={isDisplay ? KITCHEN_ROLES : hasKitchen ? CAFE_ROLES : SHOP_ROLES}
            />
          ))}
          <GhostButton icon={I.Plus} onPress={add} style={styles.add}>
            {t('printerCard.add')}
          </GhostButton>
        </>
      )}
      {!isDisplay && <PaperSettings hasKitchen={hasKitchen} />}
      {(printers.length > 0 || jobs.length > 0) && <PrintQueuePanel jobs={jobs} />}
      <PrinterWizardSheet
        open={isAdding}
        onClose={() => setAdding(false)}
        vertical={isDisplay ? 'kitchen' : hasKitchen ? 'fnb' : 'retail'}
      />
    </View>
  );
}

/**
 * Shown in place of the cards while the list of printers is empty. Only the description depends on
 * the vertical, through `shopKey`; the button calls `onAdd`, which opens the wizard that the panel
 * owns.
 */
function NoPrinter({ vertical, onAdd }: { vertical: Vertical; onAdd: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  return (
    <SettingsCard>
      <View style={styles.empty}>
        <View style={[styles.picture, { backgroundColor: theme.chip }]}>
          <I.Print size={32} color={theme.textSub} />
        </View>
        <Text role="heading" style={styles.title}>
          {t('printerCard.emptyTitle')}
        </Text>
        <MutedText style={styles.about}>{t(shopKey(vertical, 'printerCard.emptyDesc'))}</MutedText>
        <PrimaryButton icon={I.Plus} onPress={onAdd}>
          {t('printerCard.connect')}
        </PrimaryButton>
      </View>
    </SettingsCard>
  );
}

const styles = StyleSheet.create({
  panel: { gap: 16 },
  add: { alignSelf: 'flex-start' },
  empty: { alignItems: 'center', gap: 8, paddingVertical: 40 },
  picture: { width: 72, height: 72, borderRadius: 24, alignItems: 'center', justifyContent: 'center' },
  title: { fontSize: 18, lineHeight: 24, fontWeight: '700', marginTop: 8 },
  about: { fontSize: 14, lineHeight: 20, textAlign: 'center', maxWidth: 380, marginBottom: 12 },
});
