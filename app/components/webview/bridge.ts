/**
 * The script that the app injects into every page, with which they call each other.
 * The school's pages rely on each name here. It is ES5, since it runs in old web views, too.
 */
export const webViewBridgeScript = `(function () {
  if (window.WebViewJavascriptBridge) return;
  var handlers = Object.create(null), waiting = Object.create(null), count = 0, defaultHandler;

  function send(message, onAnswer) {
    if (onAnswer) {
      message.callbackId = 'cb_' + ++count + '_' + Date.now();
      waiting[message.callbackId] = onAnswer;
    }
    window.ReactNativeWebView.postMessage(JSON.stringify(message));
  }
  function callHandler(handlerName, data, onAnswer) {
    send({ handlerName: handlerName, data: data }, onAnswer);
  }

  function receive(text) {
    var message;
    try { message = JSON.parse(text); } catch (error) { return; }
    if (!message || typeof message !== 'object') return;
    if (message.type === 'custom') return window.ReactNativeSendCustomMessage(JSON.stringify(message.data));
    if (message.responseId) {
      var onAnswer = waiting[message.responseId];
      delete waiting[message.responseId];
      if (onAnswer) onAnswer(message.responseData);
      return;
    }
    var answer = message.callbackId && function (data) {
      send({ handlerName: message.handlerName, responseId: message.callbackId, responseData: data });
    };
    var handler = message.handlerName ? handlers[message.handlerName] : defaultHandler;
    try {
      if (handler) handler(message.data, answer);
    } catch (error) {
      console.log('WebViewJavascriptBridge: WARNING: javascript handler threw.', message, error);
    }
  }
  // The app's messages are made inside the page. What a browser delivers by itself comes from some other window.
  function listen(event) {
    if (!event.isTrusted) setTimeout(function () { receive(event.data); }, 0);
  }
  // If the app has to close the page, its user can still copy what they have written. Once it has been sent, it leaves its
  // field without an event.
  var written = '', timer;
  function reportWritten() {
    var fields = [].slice.call(document.querySelectorAll('textarea'));
    var text = fields.map(function (field) { return field.value; }).join('\\n');
    if (text !== written) callHandler('onWritten', { text: written = text });
  }
  document.addEventListener('input', function () {
    reportWritten();
    timer = timer || setInterval(reportWritten, 1000);
  });
  window.addEventListener('message', listen);
  document.addEventListener('message', listen);

  window.WebViewJavascriptBridge = {
    init: function (handler) {
      if (defaultHandler) throw new Error('WebViewJavascriptBridge.init called twice');
      defaultHandler = handler;
    },
    send: function (data, onAnswer) { send({ data: data }, onAnswer); },
    registerHandler: function (name, handler) { handlers[name] = handler; },
    callHandler: callHandler
  };

  function call(name, fields) {
    return function () {
      var data = {};
      for (var i = 0; i < fields.length; i++) data[fields[i]] = arguments[i];
      callHandler(name, data);
    };
  }
  window.Toolkits = {
    onVideoClick: call('onVideoClick', ['id', 'videoId', 'fileName']),
    onShowAudio: call('onShowAudio', ['id', 'fileName']),
    onOpenWebview: function (url, title, needAuth, hideNav, isLocal) {
      callHandler('onOpenWebview', { url: url, title: title, needAuth: !!needAuth, hideNav: !!hideNav, isLocal: !!isLocal });
    },
    onOpenRobot: call('onOpenRobot', ['question', 'ask_meta']),
    onShowPdf: call('onShowPdf', ['id', 'fileName']),
    onShowImage: call('onShowImage', ['url', 'name']),
    onShowOffice: call('onShowOffice', ['quote_id', 'name']),
    onGoBack: call('onGoBack', []),
    onGetKeyboardSpace: function (onAnswer) { callHandler('onGetKeyboardSpace', {}, onAnswer); },
    onRefreshTask: call('onRefreshTask', []),
    onRefreshResource: call('onRefreshResource', []),
    onLoaded: call('onLoaded', []),
    onTokenInvalid: call('onTokenInvalid', []),
    onReflectEditSubmit: call('onReflectEditSubmit', ['title', 'content']),
    onRichChange: call('onRichChange', ['content']),
    onBuriedPoint: call('onBuriedPoint', ['point']),
    onBuriedFront: call('onBuriedFront', ['type', 'params']),
    onAiBuriedFront: call('onAiBuriedFront', ['type', 'params'])
  };
  window.bridgeReady = true;
})();`;
