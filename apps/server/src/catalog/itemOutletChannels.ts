import { ALL_OUTLET_CHANNELS } from '@meradin/domain/catalog/offered';
import { OutletChannelList, OutletChannelSwitch } from '@meradin/wire/catalog/itemWrites';
import { outlets } from '../outlet/outlets.ts';
import { noteChange } from './itemChanges.ts';
import { changeItem, outletChannels } from './itemRows.ts';
import { menuRoutes, readsMenu } from './menuRoutes.ts';

const path = '/v1/items/:item_id/outlet-channels';

export const itemOutletChannelRoutes = menuRoutes('item_outlet_channels', (route) => {
  route.get(path, { who: readsMenu, answer: OutletChannelList }, ({ db, params }) => ({
    outlet_channels: db
      .list(outletChannels, { item_id: params.item_id })
      .map(({ outlet_id, channel, is_active }) => ({ outlet_id, channel, is_active })),
  }));

  route.put(path, { who: { can: 'menu.item.edit' }, body: OutletChannelSwitch }, (call) => {
    const { db, body, params } = call;
    const { channel: only, is_active } = body;
    const outlet = db.get(outlets, body.outlet_id);
    const item_id = changeItem(db, params.item_id).id;
    let wasActive = !is_active;
    for (const channel of only ? [only] : ALL_OUTLET_CHANNELS) {
      const of = { item_id, outlet_id: outlet.id, channel };
      const known = db.first(outletChannels, of);
      if (only) wasActive = known?.is_active ?? true;
      if (known) db.update(outletChannels, known.id, { is_active });
      else db.insert(outletChannels, { ...of, is_active });
    }
    noteChange(call, {
      item_id,
      field: 'outlet_channel',
      about: { outlet: outlet.name, ...(only && { channel: only }) },
      from: wasActive,
      to: is_active,
    });
  });
});
