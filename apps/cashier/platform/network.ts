import { addNetworkStateListener, getNetworkStateAsync, type NetworkState } from 'expo-network';

/** Android reports no connection while the state is still unknown, too; only a clear "no" counts. */
const isUp = (state: NetworkState) => state.isConnected !== false;

/** The device's own link. That it is up doesn't mean that the server answers. */
export const network = {
  isLinkUp: async (): Promise<boolean> => isUp(await getNetworkStateAsync()),
  /** Returns the function that ends the subscription. */
  subscribe(listener: (linkUp: boolean) => void): () => void {
    const subscription = addNetworkStateListener((state) => listener(isUp(state)));
    return () => subscription.remove();
  },
};
