// The baseline of the benchmark: one line of text, with the libraries that every screen of Orvia needs.
import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { registerRootComponent } from 'expo';
import { Text } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { applyMiddleware, createStore } from 'redux';
import createSagaMiddleware from 'redux-saga';

const Stack = createNativeStackNavigator();
const Tab = createBottomTabNavigator();
/**
 * The reducer keeps no state and no saga is started, so this adds only the cost of loading and
 * connecting the libraries.
 */
const store = createStore(() => ({}), applyMiddleware(createSagaMiddleware()));
const Hello = () => <Text>Ready</Text>;
/**
 * A tab navigator with a single tab, which is itself the only screen of the stack below. So both
 * kinds of navigator are mounted just to show one text.
 */
const Tabs = () => (
  <Tab.Navigator>
    <Tab.Screen name="Home" component={Hello} />
  </Tab.Navigator>
);

// The providers enclose the navigators, as in an app with real screens: the safe area and the
// store are there before the first screen renders.
registerRootComponent(() => (
  <SafeAreaProvider>
    <Provider store={store}>
      <NavigationContainer>
        <Stack.Navigator>
          <Stack.Screen name="root" component={Tabs} />
        </Stack.Navigator>
      </NavigationContainer>
    </Provider>
  </SafeAreaProvider>
));
