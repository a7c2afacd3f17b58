import type { StyleProp, ViewStyle } from 'react-native';
import { useOnlineStatus } from '../api/online/onlineStatus';
import { useT } from '../i18n/I18nProvider';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { useStore } from '../platform/createStore';
import { isStockSaving } from './saveStock';
import { readyEntries, type StockIntent, stockDraft } from './stockDraft';
import { useSaveStock } from './useSaveStock';

/** Saves everything that was typed, with one PIN where one is needed. */
export function SaveStockButton(props: {
  onSaved?: () => void;
  /** The goods on the pad above it, and what is chosen there. */
  variantId?: string;
  intent?: StockIntent;
  style?: StyleProp<ViewStyle>;
}) {
  const t = useT();
  const save = useSaveStock();
  const busy = useStore(isStockSaving);
  const isOffline = useOnlineStatus() === 'offline';
  const entries = readyEntries(useStore(stockDraft));
  const isUnsure = entries.some((entry) => entry.isUnsure);
  // What was left for the next one isn't saved yet, and stands on no pad any more.
  const isElsewhere = entries.some(({ variantId }) => variantId !== props.variantId);
  const what = isElsewhere ? t('stock.save.manyTpl', { n: entries.length }) : t('common.save');
  // What was chosen for the goods before may not be meant for these.
  const [intent, ...others] = new Set(
    entries.length > 0 ? entries.map((entry) => entry.intent) : [props.intent],
  );
  const isNamed = intent && intent !== 'count' && others.length === 0;
  const label = isOffline
    ? t('stock.save.offline')
    : isUnsure
      ? t('stock.save.again')
      : isNamed
        ? t('stock.save.intentTpl', { save: what, intent: t(`stock.intent.${intent}`) })
        : what;
  return (
    <PrimaryCta
      label={label}
      busy={busy}
      disabled={entries.length === 0 || isOffline}
      onPress={async () => {
        if (await save()) props.onSaved?.();
      }}
      style={props.style}
      testID="stock-save"
    />
  );
}
