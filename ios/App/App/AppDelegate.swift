import Capacitor
import UIKit
import WebKit

@main
class AppDelegate: UIResponder, UIApplicationDelegate {}

class SceneDelegate: UIResponder, UIWindowSceneDelegate {
    var window: UIWindow?
}

class ViewController: CAPBridgeViewController {
    override func capacitorDidLoad() {
        // Swiping from the edge closes the page on screen.
        webView?.allowsBackForwardNavigationGestures = true
    }
}
