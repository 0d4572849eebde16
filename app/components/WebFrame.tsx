/*
 * Shows one address in a native WebView that fills its parent, and lays the app's loading view
 * over it while the page first loads.
 */
import { StyleSheet, View } from 'react-native';
import { WebView } from 'react-native-webview';
import { LoadingView } from './LoadingView';

/** A web page inside the app. */
export const WebFrame = ({ address }: { address: string }) => (
  <View style={styles.fill}>
    <WebView
      source={{ uri: address }}
      forceDarkOn={false}
      bounces={false}
      startInLoadingState
      renderLoading={() => <LoadingView style={StyleSheet.absoluteFill} />}
    />
  </View>
);

const styles = StyleSheet.create({ fill: { flex: 1 } });
