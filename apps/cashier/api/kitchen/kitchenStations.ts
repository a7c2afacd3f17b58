/*
 * Reads and changes the kitchen stations of the till over one endpoint, where a station is
 * addressed by its name in the request body and not by an id in the path.
 */
import type { StationBoard } from '@meradin/wire/kitchen/kitchenStations';
import { apiFetch, apiSend } from '../http/client';

const PATH = '/v1/kitchen-stations';

export const fetchStationBoard = (signal?: AbortSignal): Promise<StationBoard> => apiFetch(PATH, { signal });

/** Each write answers the whole new board. */
export const createStation = (name: string): Promise<StationBoard> => apiSend('POST', PATH, { name });
export const renameStation = (name: string, new_name: string): Promise<StationBoard> =>
  apiSend('PATCH', PATH, { name, new_name });
export const deleteStation = (name: string): Promise<StationBoard> => apiSend('DELETE', PATH, { name });
/**
 * Both lists default to empty, so a caller may pass only categories or only items; the request
 * carries both arrays either way.
 */
export const assignToStation = (
  station: string,
  { categoryIds = [], itemIds = [] }: { categoryIds?: string[]; itemIds?: string[] },
): Promise<StationBoard> =>
  apiSend('POST', `${PATH}/assign`, { station, category_ids: categoryIds, item_ids: itemIds });
