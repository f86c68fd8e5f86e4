
/// Sends requests as Capacitor does. What they answer reaches the page as script, whose numbers have no room for a long
/// key: it goes there as a text.
class HttpWithLongKeys: CAPPlugin, CAPBridgedPlugin {
    let identifier = "HttpWithLongKeys"
    let jsName = "CapacitorHttp"
    let pluginMethods: [CAPPluginMethod] = [CAPPluginMethod(name: "request", returnType: CAPPluginReturnPromise)]

    @objc func request(_ call: CAPPluginCall) {
        // Servers know a user by what a request says. Their own session would end before the user's, and go on for the next one.
        let kept = HTTPCookieStorage.shared
        kept.cookies?.filter { $0.name == "JSESSIONID" }.forEach(kept.deleteCookie)
        let request = CAPPluginCall(callbackId: call.callbackId, methodName: call.methodName, options: call.options,
                                    success: { (result: CAPPluginCallResult?, _: CAPPluginCall?) in
                                        call.resolve((result?.data ?? [:]).mapValues(withLongKeys))
                                    },
                                    error: { (error: CAPPluginCallError?) in call.errorHandler(error) })
        do {
            try HttpRequestHandler.request(request!, nil, bridge?.config)
        } catch {
            call.reject(error.localizedDescription)
        }
    }
}

func withLongKeys(_ value: Any) -> Any {
    switch value {
    case let list as [Any]:
        return list.map(withLongKeys)
    case let record as [String: Any]:
        return record.mapValues(withLongKeys)
    case let number as NSNumber where abs(number.doubleValue) > 9_007_199_254_740_991:
        return number.stringValue
    default:
        return value
    }
}

class ViewController: CAPBridgeViewController {
    override func capacitorDidLoad() {
        bridge?.registerPluginInstance(HttpWithLongKeys())
        FirstTap.shared.handOn(to: bridge?.notificationRouter)
        // A document would come as it was before, and stay when its reader has signed out.
        URLCache.shared = URLCache(memoryCapacity: 0, diskCapacity: 0)
        // Ionic then scrolls the page to its beginning.
        NotificationCenter.default.addObserver(forName: .capacitorStatusBarTapped, object: nil, queue: .main) { [weak self] _ in
            self?.bridge?.triggerJSEvent(eventName: "statusTap", target: "window")
        }
    }
}
