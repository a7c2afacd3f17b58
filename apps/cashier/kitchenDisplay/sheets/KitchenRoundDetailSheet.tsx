/*
 * Lays out a round by station and, within each station, by package, with buttons that report
 * finished lines to the caller. One dish, one station or the whole round all go through the same
 * handler, which differs only in the lines it is given. The sheet keeps no state: what is waiting,
 * changed or offline comes in through the props.
 */
import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import { Fragment } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { KText } from '../../kit/text/KText';
import { useKitchenTokens } from '../../kit/theme/kitchenTokens';
import type { LineChange } from '../board/boardChanges';
import { groupBy } from '../board/groupBy';
import type { BoardRound } from '../board/rounds';
import { BundleTitle } from '../card/BundleTitle';
import { LineRow } from '../card/LineRow';
import { lineBlocks } from '../card/lineBlocks';
import { recipientText, whoLabel } from '../card/roundIdentity';
import { SiapButton } from '../card/SiapButton';

/** A whole round, where each dish and each station can be made ready by itself. */
export function KitchenRoundDetailSheet(props: {
  round: BoardRound;
  /**
   * By item id; a line found here also gets its former quantity passed to its row.
   */
  changes: ReadonlyMap<string, LineChange>;
  offline: boolean;
  /**
   * True while an item's tap is still under way; it locks every button that covers this item.
   */
  isWaiting: (itemId: string) => boolean;
  onSiap: (round: BoardRound, lines: readonly KitchenTicketRow[]) => void;
  /** On a display with a printer. */
  onReprint: ((round: BoardRound) => void) | undefined;
  onClose: () => void;
}) {
  const t = useT();
  const tokens = useKitchenTokens();
  const { round, offline } = props;
  // Of the whole round: a package has the same number at each station.
  const blocks = lineBlocks(round.allLines);
  // Lines without a station fall together under the empty string, which is shown as the main
  // station.
  const stations = [...groupBy(round.allLines, (row) => row.kitchen_station ?? '')];
  // Closes only when the lines handed over are the entire round. Of three lines, a station with
  // two leaves the sheet open; a round with a single line closes at once.
  const siap = (lines: readonly KitchenTicketRow[]) => {
    props.onSiap(round, lines);
    if (lines.length === round.allLines.length) props.onClose();
  };
  // One waiting line disables the button for the whole group, so no line is sent twice, while the
  // ticks of the other dishes still work. The spoken label adds the station or the guest, as
  // several of these buttons can look the same.
  const button = (lines: readonly KitchenTicketRow[], of: string) => (
    <SiapButton
      label={t(offline ? 'kitchenMode.card.waitingConnection' : 'kitchenMode.card.siap')}
      accessibilityLabel={`${t('kitchenMode.card.siap')} ${of}`}
      allergy={lines.some(({ allergy }) => allergy)}
      offline={offline}
      disabled={offline || lines.some(({ item_id }) => props.isWaiting(item_id))}
      onPress={() => siap(lines)}
    />
  );
  const who = whoLabel(t, round);
  // With one station the button sits in the footer and no station heading is shown. With more,
  // each section has its own heading and button, and there is none for the whole round.
  return (
    <ModalSheet
      title={who}
      subtitle={round.tableCode ? round.orderNumber : recipientText(t, round)}
      icon={I.Receipt}
      width={640}
      onClose={props.onClose}
      footer={
        <>
          {props.onReprint && (
            <GhostButton icon={I.Print} onPress={() => props.onReprint?.(round)}>
              {t('kitchenMode.print.again')}
            </GhostButton>
          )}
          {stations.length === 1 && <View style={styles.grow}>{button(round.allLines, who)}</View>}
        </>
      }
    >
      {stations.map(([station, lines]) => (
        <View key={station} style={styles.section}>
          {stations.length > 1 && (
            <KText role="heading" style={[styles.station, { color: tokens.ink2 }]}>
              {station || t('kitchenMode.station.main')}
            </KText>
          )}
          {blocks.map(({ bundle, lines: all }) => {
            // Compares by reference, which works as long as lineBlocks hands on the same row
            // objects that groupBy got; copied rows would leave every section empty. With Sate in
            // the main kitchen and Es Teh at the bar in one package, the bar's share is only Es
            // Teh.
            const own = all.filter((line) => lines.includes(line));
            // A block with no line at this station renders nothing, not even its title. The key
            // takes the block's first item, so a block must never be empty. Dishes get a tick of
            // their own only where the station has more than one line; for a single line the
            // larger button does the same.
            return (
              <Fragment key={all[0]!.item_id}>
                {bundle && own.length > 0 && <BundleTitle bundle={bundle} />}
                {own.map((line) => (
                  <LineRow
                    key={line.item_id}
                    line={line}
                    indent={line.parent_order_item_id !== null}
                    quantityBefore={props.changes.get(line.item_id)?.quantity}
                  >
                    {lines.length > 1 && (
                      <Press
                        label={t('kitchenMode.card.siapOf', { dish: line.name })}
                        disabled={offline || props.isWaiting(line.item_id)}
                        onPress={() => siap([line])}
                        style={[
                          styles.tick,
                          { borderColor: tokens.siap.border, backgroundColor: tokens.siap.bg },
                        ]}
                      >
                        <I.Check size={20} color={tokens.siap.fg} strokeWidth={2.4} />
                      </Press>
                    )}
                  </LineRow>
                ))}
              </Fragment>
            );
          })}
          {stations.length > 1 && button(lines, station || t('kitchenMode.station.main'))}
        </View>
      ))}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  grow: { flex: 1 },
  section: { gap: 12, paddingBottom: 20 },
  station: { fontSize: 16, lineHeight: 22, fontWeight: '700' },
  tick: {
    width: 48,
    height: 48,
    borderRadius: 14,
    borderWidth: 1.5,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
