import { OutletChannel } from '@meradin/wire/catalog/items';
import { OutletChannelList } from '@meradin/wire/catalog/itemWrites';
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

  route.put(path, { who: { can: 'menu.item.edit' }, body: OutletChannel }, (call) => {
    const { db, body, params } = call;
    const { channel, is_active } = body;
    const of = {
      item_id: changeItem(db, params.item_id).id,
      outlet_id: db.get(outlets, body.outlet_id).id,
      channel,
    };
    const known = db.first(outletChannels, of);
    if (known) db.update(outletChannels, known.id, { is_active });
    else db.insert(outletChannels, { ...of, is_active });
    noteChange(call, {
      item_id: of.item_id,
      field: 'outlet_channel',
      about: { channel, outlet: db.get(outlets, of.outlet_id).name },
      from: known?.is_active ?? true,
      to: is_active,
    });
  });
});
