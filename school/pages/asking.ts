/**
 * Sends a page's requests with the reader's tokens. If they have expired, the page has the app refresh them, and
 * retries.
 */
export const asking = `
  // On phones the bridge is added after this script has run.
  var bridged = new Promise(function (ready) {
    var wait = setInterval(function () {
      if (!window.bridgeReady) return;
      clearInterval(wait);
      ready();
    }, 10);
  });
  function hasOther(refused) {
    var token = localStorage.getItem('access_token');
    return Boolean(token) && token !== refused;
  }
  function renewed(refused) {
    if (hasOther(refused)) return Promise.resolve(true);
    return bridged
      .then(function () {
        return new Promise(function (done) { WebViewJavascriptBridge.callHandler('onTokenInvalid', {}, done); });
      })
      .then(function () { return hasOther(refused); });
  }
  // A request that outlives the page is sent even if the page closes first.
  function ask(path, sent, outlives) {
    var token = localStorage.getItem('access_token');
    var body = sent && JSON.stringify(sent);
    var timeout = new AbortController();
    setTimeout(function () { timeout.abort(); }, 15000);
    return fetch('/' + path, {
      method: sent ? 'POST' : 'GET',
      headers: { 'content-type': 'application/json', authorization: 'Bearer ' + token },
      body: body,
      signal: timeout.signal,
      keepalive: outlives && new Blob([body]).size < 65536, // browsers refuse more
    }).then(function (answer) {
      if (answer.status >= 500) return Promise.reject();
      if (answer.status !== 401) return answer.json();
      return renewed(token).then(function (isRenewed) {
        return isRenewed ? ask(path, sent, outlives) : Promise.reject();
      });
    });
  }
  // The page's address still has the tokens with which it was opened.
  function addressNow() {
    return location.href.replace(/access_token=[^&]*/, 'access_token=' + localStorage.getItem('access_token'));
  }
`;
