import { addNetworkStateListener, getNetworkStateAsync, type NetworkState } from 'expo-network';

/** Whether a server responds at an address, even with an error. */
export const isReachable = (address: string, signal?: AbortSignal) =>
  fetch(address, { method: 'HEAD', mode: 'no-cors', signal }).then(
    () => true,
    () => false,
  );

/** Calls back with whether the device has a network: once with the current state, and after every change. */
export function onNetwork(handler: (connected: boolean) => void) {
  const report = ({ isConnected }: NetworkState) => handler(isConnected !== false);
  const subscription = addNetworkStateListener(report);
  void getNetworkStateAsync().then(report);
  return () => subscription.remove();
}
