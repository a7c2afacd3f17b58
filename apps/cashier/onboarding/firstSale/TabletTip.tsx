/*
 * Suggests a tablet to an owner who has just finished a sale on a phone. `TabletTip` checks phone
 * and owner, `OwnersTip` waits for a sale to end and asks the server which tills exist, and
 * `TabletTipSheet` shows the text with a way to share it. The preference `TABLET_TIP_PREF` limits
 * it to one time and is written before the sheet opens.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { listTills } from '../../api/device/outletDevices';
import { setBoolPref, useRawPref } from '../../api/outlet/settingsPrefs';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { addressForOthers } from '../../api/payment/receiptConfig';
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { canShareText, shareText } from '../../platform/media/shareText';
import { useIsOwner } from '../../session/permissions/useCan';
import { PLAY_STORE_URL } from '../../shell/update/updateAvailable';
import { useEndedSale } from '../../till/pay/lastSale';
import { useOpenSheet } from '../../till/sheets';
import { shouldShowTabletTip, TABLET_TIP_PREF, tabletTipBodyKey } from './tabletTipRule';

/** Tells an owner who sells with phones alone, once and after a sale, that a tablet would do as well. */
export function TabletTip() {
  const isPhone = useIsPhone();
  const isOwner = useIsOwner();
  return isPhone && isOwner ? <OwnersTip /> : null;
}

function OwnersTip() {
  // The comparison makes this a plain boolean, so the rule's unknown case, null, doesn't arise
  // here.
  const seen = useRawPref(TABLET_TIP_PREF) === '1';
  const endedSale = useEndedSale();
  const hasLines = useCart(({ order }) => order.length > 0);
  const busy = useOpenSheet() !== null || hasLines;
  const [open, setOpen] = useState(false);
  // Starts with the sale that had ended before mounting, so only a later one can bring up the tip.
  const [told, setTold] = useState(endedSale);
  // Reads the latest `seen` and `busy` whenever it is called, also after an await, without making
  // the effect depend on them.
  const mayTell = useEffectEvent(() => shouldShowTabletTip(seen, true, busy, 'saleDone'));
  useEffect(() => {
    if (endedSale === told) return;
    // This runs the effect again, which then returns at the check above. A cleanup that cancelled
    // the request would therefore stop it right after it began.
    setTold(endedSale);
    if (endedSale === null || !mayTell()) return;
    const tell = async () => {
      const hasTablet = (await listTills()).some(({ form_factor }) => form_factor === 'tablet');
      // The next guest may have begun to order meanwhile.
      if (!hasTablet && !mayTell()) return;
      // A tablet that was found also sets the mark, so later sales don't ask the server again. If
      // the request fails, this line isn't reached and the mark stays unset.
      setBoolPref(TABLET_TIP_PREF, true);
      setOpen(!hasTablet);
    };
    // Without an answer, the next sale is early enough.
    tell().catch(() => undefined);
  }, [endedSale, told]);
  return open ? <TabletTipSheet onClose={() => setOpen(false)} /> : null;
}

function TabletTipSheet({ onClose }: { onClose: () => void }) {
  const t = useT();
  const vertical = useTillOutlet()?.vertical;
  // The same condition picks the instructions in the sheet, so the text and the shared message
  // speak of the same way to get there.
  const message = PLAY_STORE_URL
    ? t('phone.tabletTip.shareMessage', { url: PLAY_STORE_URL })
    : t('phone.tabletTip.shareAddress', { url: addressForOthers() });
  const share = () => shareText(message, t('phone.tabletTip.share')).catch(() => undefined);
  return (
    <ModalSheet title={t('phone.tabletTip.title')} maxHeightPct={90} onClose={onClose}>
      <View style={styles.page}>
        <Text style={styles.text}>{t(tabletTipBodyKey(vertical))}</Text>
        <Text style={styles.text}>
          {t(PLAY_STORE_URL ? 'phone.tabletTip.how' : 'phone.tabletTip.howByAddress')}
        </Text>
        <SubText style={styles.text}>{t('phone.tabletTip.size')}</SubText>
        <MutedText style={styles.note}>{t('phone.tabletTip.note')}</MutedText>
        <PrimaryCta label={t('phone.tabletTip.ok')} onPress={onClose} />
        {canShareText() && (
          <GhostButton onPress={() => void share()}>{t('phone.tabletTip.share')}</GhostButton>
        )}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  page: { gap: 12, paddingBottom: 8 },
  text: { fontSize: 16, lineHeight: 23 },
  note: { fontSize: 13, lineHeight: 18 },
});
