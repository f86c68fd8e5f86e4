
import UserNotifications

/// Takes the tap on a push that starts the app. The phone tells it to whoever listens when the launch ends; Capacitor does so
/// only from the first scene on.
class FirstTap: NSObject, UNUserNotificationCenterDelegate {
    static let shared = FirstTap()
    private var response: UNNotificationResponse?

    func listen() {
        UNUserNotificationCenter.current().delegate = self
    }

    func userNotificationCenter(_ center: UNUserNotificationCenter, didReceive response: UNNotificationResponse,
                                withCompletionHandler completionHandler: @escaping () -> Void) {
        self.response = response
        completionHandler()
    }

    func handOn(to router: NotificationRouter?) {
        guard let response = response else { return }
        self.response = nil
        router?.userNotificationCenter(.current(), didReceive: response, withCompletionHandler: {})
    }
}
