/*
 * Shows a switch per outlet for the open item and, below an outlet that the person runs, one for
 * each further channel it sells through. What a switch shows comes from the item, unless it was
 * just turned: then the turned value stands in until the item arrives with another updated_at.
 * Each turn is written to the server at once, not kept in the draft, and then signalled so that
 * the catalog can follow.
 */
import {
  isVisibleOnOutletChannel,
  type OutletChannelName,
  tillChannel,
} from '@meradin/domain/catalog/offered';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { setItemOutletChannel } from '../../../api/catalog/itemWrites';
import { useOutlets } from '../../../api/outlet/useTillOutlet';
import { FormPart } from '../../../kit/form/FormPart';
import { useAttempt } from '../../../kit/load/useAttempt';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { useOutletsToRun } from '../../../session/useOwnOutlets';
import { itemWritten } from '../../visibilitySignal';
import { useOpenItem } from '../useDraft';
import { useEditorText } from '../useEditorText';
import { elsewhereAt } from './elsewhereAt';

/** At which outlets an item is sold, and where else than at their tills. Of the others, people only see whether. */
export function OutletsPart() {
  const t = useEditorText();
  const { item } = useOpenItem();
  const outlets = useOutlets();
  // Compared with includes below, which goes by identity: both lists have to hold the very same
  // outlet objects.
  const own = useOutletsToRun();
  if (!item || outlets.length === 0) return null;
  return (
    <FormPart label={t('itemOutlets.title')}>
      {outlets.map((outlet) => (
        <OutletSwitches key={outlet.id} item={item} outlet={outlet} isOwn={own.includes(outlet)} />
      ))}
    </FormPart>
  );
}

/**
 * The last switch that was turned, with the updated_at of the item it was turned on. Turning
 * another one replaces it.
 */
type Turned = Partial<Record<OutletChannelName | 'all', boolean>> & { from: string };

function OutletSwitches({ item, outlet, isOwn }: { item: CatalogItem; outlet: Outlet; isOwn: boolean }) {
  const t = useEditorText();
  // Below its switches nobody would see why one springs back.
  const { busy, attempt } = useAttempt({ failedKey: 'itemOutlets.failed', inToast: true });
  // A switch follows the finger, and the item again as soon as that has changed.
  const [turned, setTurned] = useState<Turned>();
  // Once the item has another updated_at, the turned value no longer counts, without an effect
  // that clears it.
  const wanted = turned?.from === item.updated_at ? turned : undefined;
  const isSold = wanted?.all ?? isVisibleOnOutletChannel(item, outlet.id, tillChannel(outlet.vertical));

  const turn = (what: OutletChannelName | 'all', is_active: boolean) =>
    attempt(async () => {
      setTurned({ from: item.updated_at, [what]: is_active });
      try {
        // The switch of the outlet itself names no channel, and so covers them all with one write.
        const channel = what === 'all' ? undefined : what;
        await setItemOutletChannel(item.id, { outlet_id: outlet.id, channel, is_active });
        itemWritten();
      } catch (failure) {
        // The write failed, so the switch goes back to what the item says; throwing on lets
        // useAttempt tell the person.
        setTurned(undefined);
        throw failure;
      }
    });

  // The channel's own turn comes first, then that of the whole outlet, then the item. After the
  // outlet is switched on, its channels therefore show as on until the changed item is there.
  const isOn = (channel: OutletChannelName) =>
    wanted?.[channel] ?? wanted?.all ?? isVisibleOnOutletChannel(item, outlet.id, channel);
  // What guests may not order by themselves at a table, they don't order from home either.
  const elsewhere =
    isSold && isOwn ? elsewhereAt(outlet).filter((channel) => channel !== 'takeaway' || isOn('qr_menu')) : [];
  const nameOf = (channel: OutletChannelName) => {
    if (channel === 'dine_in') return t('itemOutlets.toEatHere');
    const place = channel === 'takeaway' ? t('itemOutlets.webPage') : t(`channelPrice.of.${channel}`);
    return t('itemOutlets.onTpl', { channel: place });
  };
  return (
    <>
      <ToggleRow
        label={outlet.name}
        desc={isOwn ? (isSold ? undefined : t('itemOutlets.hidden')) : t('itemOutlets.ownerDecides')}
        value={isSold}
        disabled={busy || !isOwn}
        onChange={(on) => void turn('all', on)}
        last={elsewhere.length === 0}
      />
      {elsewhere.map((channel, at) => (
        <ToggleRow
          key={channel}
          label={nameOf(channel)}
          desc={channel === 'dine_in' && !isOn(channel) ? t('itemOutlets.notToEatHere') : undefined}
          value={isOn(channel)}
          disabled={busy}
          onChange={(on) => void turn(channel, on)}
          last={at === elsewhere.length - 1}
        />
      ))}
    </>
  );
}
