/** The kind of the items behind prepaid time. Menus leave them out: only members buy it, in a sale of its own. */
export const PREPAID_TIME = 'rental_kuota';
