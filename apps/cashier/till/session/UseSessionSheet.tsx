/*
 * Asks which prepaid session shall pay for one order line and writes the answer into the cart. The
 * outer component looks the line up by its id, and Ask holds the offers and the choice. There are
 * two ways out: use hands the chosen offer to withSession, which gives back the new order, and
 * payNormally marks the line as declined. An expired offer has to pass a guarded approval before
 * use is called. Both ways close the sheet.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { newClientEventId } from '../../api/write/clientEventId';
import { changeCart, useCart } from '../../cart/cartStore';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { CartLine } from '../../order/cartLine';
import type { LineApproval } from '../../order/serviceLine';
import { type PaketOffer, withSession } from '../../packs/offers';
import { packageDay } from '../../packs/packageDay';
import { secureUuidV4 } from '../../platform/random';
import { useGuarded } from '../../session/approval/useGuarded';
import { useSignedInStaffId } from '../../session/approval/useManagerPin';
import { closeSheet } from '../sheets';
import { usePaketOffers } from './useCovered';

/** A service that its customer has paid ahead: with which session, or with money after all. */
export function UseSessionSheet({ lineId }: { lineId: string }) {
  // The line can leave the order while the sheet is open. Nothing is drawn then, so Ask can count
  // on having a line.
  const line = useCart(({ order }) => order.find(({ id }) => id === lineId));
  return line ? <Ask line={line} /> : null;
}

/**
 * Serves only as the key in the list. An offer from a package on the same bill is known by its
 * packageLineRef.
 */
const keyOf = ({ lotId, packageLineRef }: PaketOffer) => lotId ?? packageLineRef ?? '';

function Ask({ line }: { line: CartLine }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  // The offers are kept as they were when the sheet opened. The hook still runs at every render,
  // but later results are ignored. This matters because the choice is compared by object identity:
  // a fresh list of equal offers would leave no row checked.
  const [offers] = useState(usePaketOffers()(line));
  // Undefined when there are no offers, and the first one may be empty; the main button is
  // disabled in both cases.
  const [chosen, choose] = useState(offers[0]);
  const staffId = useSignedInStaffId();
  const customer = useCart((cart) => cart.customer?.name);
  const expired = useGuarded('paket.lot.extend', { title: t('paketSesi.useExpired') });
  // Also runs when the sheet is simply closed. Without the mark on the line, SessionAsk would find
  // it unanswered and open the same question again.
  const payNormally = () => {
    changeCart((cart) => ({
      ...cart,
      order: cart.order.map((each) => (each.id === line.id ? { ...each, paketDeclined: true } : each)),
    }));
    closeSheet();
  };
  const use = (offer: PaketOffer, expiredApproval?: LineApproval) => {
    const by = {
      clientEventId: newClientEventId(),
      usedAt: new Date().toISOString(),
      ...(expiredApproval && { expiredApproval }),
    };
    // This id and the event data above are made before the cart is changed, so the function given
    // to changeCart only combines fixed values and makes no new ids itself.
    const othersId = secureUuidV4();
    changeCart((cart) => ({ ...cart, order: withSession(cart.order, line.id, othersId, offer, by) }));
    closeSheet();
  };
  const press = () => {
    if (!chosen) return;
    // A session that is still valid is used at once. For an expired one the cart changes only if
    // the guard calls back, and until then the sheet stays as it is.
    if (!chosen.isExpired) return use(chosen);
    const about = [customer, chosen.packageName, chosen.until && packageDay(chosen.until, locale), line.name];
    // The approver is whoever approved, or the signed-in staff member if the approval names
    // nobody. An approval id is recorded only when there is a token. Missing parts of the
    // subtitle, such as a customer's name, are dropped before joining.
    void expired.run(
      (approval) =>
        use(chosen, {
          approverId: approval?.userId ?? staffId,
          ...(approval?.token && { id: approval.token }),
        }),
      { subtitle: about.filter(Boolean).join(' · ') },
    );
  };
  // The button names the session about to be used, which is one more than those already gone: with
  // 7 left of 10, it is 10 - 7 + 1, the 4th. Closing counts as paying normally.
  return (
    <ButtonSheet
      title={line.name}
      subtitle={t('paketSesi.askSub')}
      onClose={payNormally}
      beside={<GhostButton onPress={payNormally}>{t('paketSesi.payNormally')}</GhostButton>}
      label={
        chosen ? t('paketSesi.useTpl', { n: chosen.of - chosen.left + 1, of: chosen.of }) : t('paketSesi.use')
      }
      disabled={!chosen || chosen.isEmpty}
      onPress={press}
    >
      <View role="radiogroup" style={styles.list}>
        {offers.map((offer) => (
          <Press
            key={keyOf(offer)}
            role="radio"
            label={offer.packageName}
            checked={offer === chosen}
            disabled={offer.isEmpty}
            onPress={() => choose(offer)}
            style={[
              styles.offer,
              { borderColor: offer === chosen ? theme.text : theme.chipBorder },
              offer.isEmpty && styles.empty,
            ]}
          >
            <View style={styles.texts}>
              <Text numberOfLines={2} style={styles.name}>
                {offer.packageName}
              </Text>
              <Text style={[styles.about, { color: offer.isExpired ? theme.tonesGold.fg : theme.textSub }]}>
                {offer.packageLineRef
                  ? t('paketSesi.lot.sameBill')
                  : offer.until
                    ? t(offer.isExpired ? 'paketSesi.lot.expired' : 'paketSesi.lot.until', {
                        date: packageDay(offer.until, locale),
                      })
                    : t('paketSesi.lot.never')}
              </Text>
            </View>
            <Text style={styles.left}>{offer.left}</Text>
            <MutedText style={styles.about}>{t('paketSesi.ofTpl', { of: offer.of })}</MutedText>
          </Press>
        ))}
      </View>
    </ButtonSheet>
  );
}

/**
 * Digits of equal width keep the numbers left from shifting between rows.
 */
const styles = StyleSheet.create({
  list: { gap: 8, paddingTop: 4 },
  offer: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingVertical: 10,
    paddingHorizontal: 14,
    borderRadius: 14,
    borderWidth: 1.5,
  },
  empty: { opacity: 0.5 },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 16, lineHeight: 22, fontWeight: '600' },
  about: { fontSize: 13.5, lineHeight: 18 },
  left: { fontSize: 22, lineHeight: 28, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
