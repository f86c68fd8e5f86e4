// Runs before the app, also where nothing newer than this is known. A web view without these colours lacks functions that the app
// calls, too: the page says what to update.
if (!CSS.supports('color', 'color-mix(in srgb, red, blue)')) {
  // The app must not start meanwhile.
  stop();
  location.replace('assets/update.html');
}

// Where the page doesn't ask for the whole screen, Capacitor keeps it clear of an Android's bars, whatever its version.
if (/Android/.test(navigator.userAgent)) {
  document.querySelector('meta[name=viewport]').content = 'width=device-width, initial-scale=1';
}

URL.canParse =
  URL.canParse ||
  function (address, base) {
    try {
      return Boolean(new URL(address, base));
    } catch (_) {
      return false;
    }
  };
