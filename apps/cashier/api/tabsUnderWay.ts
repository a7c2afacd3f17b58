/** Requests that may still end in the queue, by the bill that they change. */
const underWay = new Map<string, Set<Promise<unknown>>>();

export function whileUnderWay<T>(orderId: string, request: Promise<T>): Promise<T> {
  const requests = underWay.get(orderId) ?? new Set();
  underWay.set(orderId, requests.add(request));
  const end = () => {
    requests.delete(request);
    if (requests.size === 0) underWay.delete(orderId);
  };
  request.then(end, end);
  return request;
}

export async function changesSettled(orderId: string): Promise<void> {
  await Promise.allSettled(underWay.get(orderId) ?? []);
}
