/*
 * Shows the printing choices of this device as rows of one card, each row bound to a hook that
 * reads the choice and hands back its setter. A change goes straight to that setter, so there is
 * no draft and no save button. Some rows depend on others or on the device: copies need automatic
 * receipts, the compact layout needs paper that allows it, and the ticket row needs a kitchen.
 * Hiding a row leaves its stored choice alone.
 */
import { useBoolPref, useStrPref } from '../../api/outlet/settingsPrefs';
import { receiptReach } from '../../api/payment/receiptLinks';
import { useT } from '../../i18n/I18nProvider';
import { LANG_ORDER } from '../../i18n/lang';
import { I } from '../../kit/icons/I';
import { codeReachKey } from '../../kit/media/reachTexts';
import { Segmented } from '../../kit/settings/Segmented';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { useKitchenTicketChoice } from '../autoPrint';
import { paperAllowsCompact, RECEIPT_COMPACT_PREF_KEY, usePaperDots } from '../paperWidth';
import { usePrintLangChoice } from '../printLang';
import { getActivePrinter } from '../registry';

/**
 * Strings, not numbers, because the same list serves as the allowed values of the stored
 * preference and as the ids of the segments.
 */
const COPIES = ['1', '2', '3'] as const;
/**
 * Stands for a language choice of null, as a segment needs an id. Picking it matches nothing in
 * LANG_ORDER, so null is saved, and null is then shown as this segment again. It must not equal a
 * language id.
 */
const AS_SCREEN = 'screen';

/** What prints by itself on this device, and how. */
export function PaperSettings({ hasKitchen }: { hasKitchen: boolean }) {
  const t = useT();
  const [printsReceipt, setPrintsReceipt] = useBoolPref('print.autoReceipt', true);
  const [opensDrawer, setOpensDrawer] = useBoolPref('receipt.openDrawer', true);
  // Read even without a kitchen, since hooks have to run in the same order on every render; only
  // the row is left out.
  const [printsTickets, setPrintsTickets] = useKitchenTicketChoice();
  const [copies, setCopies] = useStrPref('receipt.copies', '1', COPIES);
  const [isCompact, setCompact] = useBoolPref(RECEIPT_COMPACT_PREF_KEY, false);
  const [printsCode, setPrintsCode] = useBoolPref('receipt.printQr', true);
  // Decides whether the compact row is offered. The hook has to run without an active printer too,
  // hence the fallback id.
  const dots = usePaperDots(getActivePrinter()?.id ?? '');
  const [lang, setLang] = usePrintLangChoice();
  return (
    <SettingsCard
      icon={I.Receipt}
      title={t('printerSettings.paper.title')}
      desc={t('printerSettings.paper.desc')}
    >
      <ToggleRow
        label={t('printerSettings.paper.receipt')}
        desc={t('printerSettings.paper.receiptDesc')}
        value={printsReceipt}
        onChange={setPrintsReceipt}
      />
      {printsReceipt && (
        <SettingsRow label={t('printerSettings.paper.copies')}>
          <Segmented
            options={COPIES.map((count) => ({ id: count, label: count }))}
            value={copies}
            onChange={setCopies}
          />
        </SettingsRow>
      )}
      {paperAllowsCompact(dots) && (
        <ToggleRow
          label={t('receiptPaper.compact')}
          desc={t('receiptPaper.compactDesc')}
          value={isCompact}
          onChange={setCompact}
        />
      )}
      <ToggleRow
        label={t('receiptPaper.code')}
        desc={t(codeReachKey(receiptReach()) ?? 'receiptPaper.codeDesc')}
        value={printsCode}
        onChange={setPrintsCode}
      />
      {hasKitchen && (
        <ToggleRow
          label={t('printerSettings.paper.ticket')}
          desc={t('printerSettings.paper.ticketDesc')}
          value={printsTickets}
          onChange={setPrintsTickets}
        />
      )}
      <ToggleRow
        label={t('printerSettings.paper.drawer')}
        desc={t('printerSettings.paper.drawerDesc')}
        value={opensDrawer}
        onChange={setOpensDrawer}
      />
      <SettingsRow
        label={t('printerSettings.paper.lang')}
        desc={hasKitchen ? t('printerSettings.paper.langDesc') : undefined}
        last
      >
        <Segmented
          options={[
            { id: AS_SCREEN, label: t('printerSettings.paper.asScreen') },
            ...LANG_ORDER.map((id) => ({ id, label: id })),
          ]}
          value={lang ?? AS_SCREEN}
          onChange={(id) => setLang(LANG_ORDER.find((each) => each === id) ?? null)}
        />
      </SettingsRow>
    </SettingsCard>
  );
}
