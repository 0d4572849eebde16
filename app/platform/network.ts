import { addNetworkStateListener, getNetworkStateAsync, type NetworkState } from 'expo-network';

/** Whether anybody answers at an address; a refusal will do. */
export const isReachable = (address: string, signal?: AbortSignal) =>
  fetch(address, { method: 'HEAD', mode: 'no-cors', signal }).then(
    () => true,
    () => false,
  );

/** Says whether the device has a network: at once, and after every change. */
export function onNetwork(handler: (connected: boolean) => void) {
  const tell = ({ isConnected }: NetworkState) => handler(isConnected !== false);
  const subscription = addNetworkStateListener(tell);
  void getNetworkStateAsync().then(tell);
  return () => subscription.remove();
}
