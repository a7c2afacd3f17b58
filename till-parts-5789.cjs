var __create = Object.create;
var __defProp = Object.defineProperty;
var __getOwnPropDesc = Object.getOwnPropertyDescriptor;
var __getOwnPropNames = Object.getOwnPropertyNames;
var __getProtoOf = Object.getPrototypeOf;
var __hasOwnProp = Object.prototype.hasOwnProperty;
var __esm = (fn, res, err) => function __init() {
  if (err) throw err[0];
  try {
    return fn && (res = (0, fn[__getOwnPropNames(fn)[0]])(fn = 0)), res;
  } catch (e) {
    throw err = [e], e;
  }
};
var __commonJS = (cb, mod) => function __require() {
  try {
    return mod || (0, cb[__getOwnPropNames(cb)[0]])((mod = { exports: {} }).exports, mod), mod.exports;
  } catch (e) {
    throw mod = 0, e;
  }
};
var __export = (target, all) => {
  for (var name in all)
    __defProp(target, name, { get: all[name], enumerable: true });
};
var __copyProps = (to, from, except, desc) => {
  if (from && typeof from === "object" || typeof from === "function") {
    for (let key of __getOwnPropNames(from))
      if (!__hasOwnProp.call(to, key) && key !== except)
        __defProp(to, key, { get: () => from[key], enumerable: !(desc = __getOwnPropDesc(from, key)) || desc.enumerable });
  }
  return to;
};
var __toESM = (mod, isNodeMode, target) => (target = mod != null ? __create(__getProtoOf(mod)) : {}, __copyProps(
  // If the importer is in node compatibility mode or this is not an ESM
  // file that has been converted to a CommonJS file using a Babel-
  // compatible transform (i.e. "__esModule" has not been set), then set
  // "default" to the CommonJS "module.exports" for node compatibility.
  isNodeMode || !mod || !mod.__esModule ? __defProp(target, "default", { value: mod, enumerable: true }) : target,
  mod
));
var __toCommonJS = (mod) => __copyProps(__defProp({}, "__esModule", { value: true }), mod);

// node_modules/react/cjs/react.production.js
var require_react_production = __commonJS({
  "node_modules/react/cjs/react.production.js"(exports2) {
    "use strict";
    var REACT_ELEMENT_TYPE = /* @__PURE__ */ Symbol.for("react.transitional.element");
    var REACT_PORTAL_TYPE = /* @__PURE__ */ Symbol.for("react.portal");
    var REACT_FRAGMENT_TYPE = /* @__PURE__ */ Symbol.for("react.fragment");
    var REACT_STRICT_MODE_TYPE = /* @__PURE__ */ Symbol.for("react.strict_mode");
    var REACT_PROFILER_TYPE = /* @__PURE__ */ Symbol.for("react.profiler");
    var REACT_CONSUMER_TYPE = /* @__PURE__ */ Symbol.for("react.consumer");
    var REACT_CONTEXT_TYPE = /* @__PURE__ */ Symbol.for("react.context");
    var REACT_FORWARD_REF_TYPE = /* @__PURE__ */ Symbol.for("react.forward_ref");
    var REACT_SUSPENSE_TYPE = /* @__PURE__ */ Symbol.for("react.suspense");
    var REACT_MEMO_TYPE = /* @__PURE__ */ Symbol.for("react.memo");
    var REACT_LAZY_TYPE = /* @__PURE__ */ Symbol.for("react.lazy");
    var REACT_ACTIVITY_TYPE = /* @__PURE__ */ Symbol.for("react.activity");
    var MAYBE_ITERATOR_SYMBOL = Symbol.iterator;
    function getIteratorFn(maybeIterable) {
      if (null === maybeIterable || "object" !== typeof maybeIterable) return null;
      maybeIterable = MAYBE_ITERATOR_SYMBOL && maybeIterable[MAYBE_ITERATOR_SYMBOL] || maybeIterable["@@iterator"];
      return "function" === typeof maybeIterable ? maybeIterable : null;
    }
    var ReactNoopUpdateQueue = {
      isMounted: function() {
        return false;
      },
      enqueueForceUpdate: function() {
      },
      enqueueReplaceState: function() {
      },
      enqueueSetState: function() {
      }
    };
    var assign = Object.assign;
    var emptyObject = {};
    function Component(props, context, updater) {
      this.props = props;
      this.context = context;
      this.refs = emptyObject;
      this.updater = updater || ReactNoopUpdateQueue;
    }
    Component.prototype.isReactComponent = {};
    Component.prototype.setState = function(partialState, callback) {
      if ("object" !== typeof partialState && "function" !== typeof partialState && null != partialState)
        throw Error(
          "takes an object of state variables to update or a function which returns an object of state variables."
        );
      this.updater.enqueueSetState(this, partialState, callback, "setState");
    };
    Component.prototype.forceUpdate = function(callback) {
      this.updater.enqueueForceUpdate(this, callback, "forceUpdate");
    };
    function ComponentDummy() {
    }
    ComponentDummy.prototype = Component.prototype;
    function PureComponent(props, context, updater) {
      this.props = props;
      this.context = context;
      this.refs = emptyObject;
      this.updater = updater || ReactNoopUpdateQueue;
    }
    var pureComponentPrototype = PureComponent.prototype = new ComponentDummy();
    pureComponentPrototype.constructor = PureComponent;
    assign(pureComponentPrototype, Component.prototype);
    pureComponentPrototype.isPureReactComponent = true;
    var isArrayImpl = Array.isArray;
    function noop() {
    }
    var ReactSharedInternals = { H: null, A: null, T: null, S: null };
    var hasOwnProperty = Object.prototype.hasOwnProperty;
    function ReactElement(type, key, props) {
      var refProp = props.ref;
      return {
        $$typeof: REACT_ELEMENT_TYPE,
        type,
        key,
        ref: void 0 !== refProp ? refProp : null,
        props
      };
    }
    function cloneAndReplaceKey(oldElement, newKey) {
      return ReactElement(oldElement.type, newKey, oldElement.props);
    }
    function isValidElement(object) {
      return "object" === typeof object && null !== object && object.$$typeof === REACT_ELEMENT_TYPE;
    }
    function escape(key) {
      var escaperLookup = { "=": "=0", ":": "=2" };
      return "$" + key.replace(/[=:]/g, function(match) {
        return escaperLookup[match];
      });
    }
    var userProvidedKeyEscapeRegex = /\/+/g;
    function getElementKey(element, index) {
      return "object" === typeof element && null !== element && null != element.key ? escape("" + element.key) : index.toString(36);
    }
    function resolveThenable(thenable) {
      switch (thenable.status) {
        case "fulfilled":
          return thenable.value;
        case "rejected":
          throw thenable.reason;
        default:
          switch ("string" === typeof thenable.status ? thenable.then(noop, noop) : (thenable.status = "pending", thenable.then(
            function(fulfilledValue) {
              "pending" === thenable.status && (thenable.status = "fulfilled", thenable.value = fulfilledValue);
            },
            function(error) {
              "pending" === thenable.status && (thenable.status = "rejected", thenable.reason = error);
            }
          )), thenable.status) {
            case "fulfilled":
              return thenable.value;
            case "rejected":
              throw thenable.reason;
          }
      }
      throw thenable;
    }
    function mapIntoArray(children, array, escapedPrefix, nameSoFar, callback) {
      var type = typeof children;
      if ("undefined" === type || "boolean" === type) children = null;
      var invokeCallback = false;
      if (null === children) invokeCallback = true;
      else
        switch (type) {
          case "bigint":
          case "string":
          case "number":
            invokeCallback = true;
            break;
          case "object":
            switch (children.$$typeof) {
              case REACT_ELEMENT_TYPE:
              case REACT_PORTAL_TYPE:
                invokeCallback = true;
                break;
              case REACT_LAZY_TYPE:
                return invokeCallback = children._init, mapIntoArray(
                  invokeCallback(children._payload),
                  array,
                  escapedPrefix,
                  nameSoFar,
                  callback
                );
            }
        }
      if (invokeCallback)
        return callback = callback(children), invokeCallback = "" === nameSoFar ? "." + getElementKey(children, 0) : nameSoFar, isArrayImpl(callback) ? (escapedPrefix = "", null != invokeCallback && (escapedPrefix = invokeCallback.replace(userProvidedKeyEscapeRegex, "$&/") + "/"), mapIntoArray(callback, array, escapedPrefix, "", function(c) {
          return c;
        })) : null != callback && (isValidElement(callback) && (callback = cloneAndReplaceKey(
          callback,
          escapedPrefix + (null == callback.key || children && children.key === callback.key ? "" : ("" + callback.key).replace(
            userProvidedKeyEscapeRegex,
            "$&/"
          ) + "/") + invokeCallback
        )), array.push(callback)), 1;
      invokeCallback = 0;
      var nextNamePrefix = "" === nameSoFar ? "." : nameSoFar + ":";
      if (isArrayImpl(children))
        for (var i = 0; i < children.length; i++)
          nameSoFar = children[i], type = nextNamePrefix + getElementKey(nameSoFar, i), invokeCallback += mapIntoArray(
            nameSoFar,
            array,
            escapedPrefix,
            type,
            callback
          );
      else if (i = getIteratorFn(children), "function" === typeof i)
        for (children = i.call(children), i = 0; !(nameSoFar = children.next()).done; )
          nameSoFar = nameSoFar.value, type = nextNamePrefix + getElementKey(nameSoFar, i++), invokeCallback += mapIntoArray(
            nameSoFar,
            array,
            escapedPrefix,
            type,
            callback
          );
      else if ("object" === type) {
        if ("function" === typeof children.then)
          return mapIntoArray(
            resolveThenable(children),
            array,
            escapedPrefix,
            nameSoFar,
            callback
          );
        array = String(children);
        throw Error(
          "Objects are not valid as a React child (found: " + ("[object Object]" === array ? "object with keys {" + Object.keys(children).join(", ") + "}" : array) + "). If you meant to render a collection of children, use an array instead."
        );
      }
      return invokeCallback;
    }
    function mapChildren(children, func, context) {
      if (null == children) return children;
      var result2 = [], count2 = 0;
      mapIntoArray(children, result2, "", "", function(child) {
        return func.call(context, child, count2++);
      });
      return result2;
    }
    function lazyInitializer(payload) {
      if (-1 === payload._status) {
        var ctor = payload._result;
        ctor = ctor();
        ctor.then(
          function(moduleObject) {
            if (0 === payload._status || -1 === payload._status)
              payload._status = 1, payload._result = moduleObject;
          },
          function(error) {
            if (0 === payload._status || -1 === payload._status)
              payload._status = 2, payload._result = error;
          }
        );
        -1 === payload._status && (payload._status = 0, payload._result = ctor);
      }
      if (1 === payload._status) return payload._result.default;
      throw payload._result;
    }
    var reportGlobalError = "function" === typeof reportError ? reportError : function(error) {
      if ("object" === typeof window && "function" === typeof window.ErrorEvent) {
        var event = new window.ErrorEvent("error", {
          bubbles: true,
          cancelable: true,
          message: "object" === typeof error && null !== error && "string" === typeof error.message ? String(error.message) : String(error),
          error
        });
        if (!window.dispatchEvent(event)) return;
      } else if ("object" === typeof process && "function" === typeof process.emit) {
        process.emit("uncaughtException", error);
        return;
      }
      console.error(error);
    };
    var Children = {
      map: mapChildren,
      forEach: function(children, forEachFunc, forEachContext) {
        mapChildren(
          children,
          function() {
            forEachFunc.apply(this, arguments);
          },
          forEachContext
        );
      },
      count: function(children) {
        var n = 0;
        mapChildren(children, function() {
          n++;
        });
        return n;
      },
      toArray: function(children) {
        return mapChildren(children, function(child) {
          return child;
        }) || [];
      },
      only: function(children) {
        if (!isValidElement(children))
          throw Error(
            "React.Children.only expected to receive a single React element child."
          );
        return children;
      }
    };
    exports2.Activity = REACT_ACTIVITY_TYPE;
    exports2.Children = Children;
    exports2.Component = Component;
    exports2.Fragment = REACT_FRAGMENT_TYPE;
    exports2.Profiler = REACT_PROFILER_TYPE;
    exports2.PureComponent = PureComponent;
    exports2.StrictMode = REACT_STRICT_MODE_TYPE;
    exports2.Suspense = REACT_SUSPENSE_TYPE;
    exports2.__CLIENT_INTERNALS_DO_NOT_USE_OR_WARN_USERS_THEY_CANNOT_UPGRADE = ReactSharedInternals;
    exports2.__COMPILER_RUNTIME = {
      __proto__: null,
      c: function(size) {
        return ReactSharedInternals.H.useMemoCache(size);
      }
    };
    exports2.cache = function(fn) {
      return function() {
        return fn.apply(null, arguments);
      };
    };
    exports2.cacheSignal = function() {
      return null;
    };
    exports2.cloneElement = function(element, config, children) {
      if (null === element || void 0 === element)
        throw Error(
          "The argument must be a React element, but you passed " + element + "."
        );
      var props = assign({}, element.props), key = element.key;
      if (null != config)
        for (propName in void 0 !== config.key && (key = "" + config.key), config)
          !hasOwnProperty.call(config, propName) || "key" === propName || "__self" === propName || "__source" === propName || "ref" === propName && void 0 === config.ref || (props[propName] = config[propName]);
      var propName = arguments.length - 2;
      if (1 === propName) props.children = children;
      else if (1 < propName) {
        for (var childArray = Array(propName), i = 0; i < propName; i++)
          childArray[i] = arguments[i + 2];
        props.children = childArray;
      }
      return ReactElement(element.type, key, props);
    };
    exports2.createContext = function(defaultValue) {
      defaultValue = {
        $$typeof: REACT_CONTEXT_TYPE,
        _currentValue: defaultValue,
        _currentValue2: defaultValue,
        _threadCount: 0,
        Provider: null,
        Consumer: null
      };
      defaultValue.Provider = defaultValue;
      defaultValue.Consumer = {
        $$typeof: REACT_CONSUMER_TYPE,
        _context: defaultValue
      };
      return defaultValue;
    };
    exports2.createElement = function(type, config, children) {
      var propName, props = {}, key = null;
      if (null != config)
        for (propName in void 0 !== config.key && (key = "" + config.key), config)
          hasOwnProperty.call(config, propName) && "key" !== propName && "__self" !== propName && "__source" !== propName && (props[propName] = config[propName]);
      var childrenLength = arguments.length - 2;
      if (1 === childrenLength) props.children = children;
      else if (1 < childrenLength) {
        for (var childArray = Array(childrenLength), i = 0; i < childrenLength; i++)
          childArray[i] = arguments[i + 2];
        props.children = childArray;
      }
      if (type && type.defaultProps)
        for (propName in childrenLength = type.defaultProps, childrenLength)
          void 0 === props[propName] && (props[propName] = childrenLength[propName]);
      return ReactElement(type, key, props);
    };
    exports2.createRef = function() {
      return { current: null };
    };
    exports2.forwardRef = function(render) {
      return { $$typeof: REACT_FORWARD_REF_TYPE, render };
    };
    exports2.isValidElement = isValidElement;
    exports2.lazy = function(ctor) {
      return {
        $$typeof: REACT_LAZY_TYPE,
        _payload: { _status: -1, _result: ctor },
        _init: lazyInitializer
      };
    };
    exports2.memo = function(type, compare) {
      return {
        $$typeof: REACT_MEMO_TYPE,
        type,
        compare: void 0 === compare ? null : compare
      };
    };
    exports2.startTransition = function(scope) {
      var prevTransition = ReactSharedInternals.T, currentTransition = {};
      ReactSharedInternals.T = currentTransition;
      try {
        var returnValue = scope(), onStartTransitionFinish = ReactSharedInternals.S;
        null !== onStartTransitionFinish && onStartTransitionFinish(currentTransition, returnValue);
        "object" === typeof returnValue && null !== returnValue && "function" === typeof returnValue.then && returnValue.then(noop, reportGlobalError);
      } catch (error) {
        reportGlobalError(error);
      } finally {
        null !== prevTransition && null !== currentTransition.types && (prevTransition.types = currentTransition.types), ReactSharedInternals.T = prevTransition;
      }
    };
    exports2.unstable_useCacheRefresh = function() {
      return ReactSharedInternals.H.useCacheRefresh();
    };
    exports2.use = function(usable) {
      return ReactSharedInternals.H.use(usable);
    };
    exports2.useActionState = function(action, initialState, permalink) {
      return ReactSharedInternals.H.useActionState(action, initialState, permalink);
    };
    exports2.useCallback = function(callback, deps) {
      return ReactSharedInternals.H.useCallback(callback, deps);
    };
    exports2.useContext = function(Context) {
      return ReactSharedInternals.H.useContext(Context);
    };
    exports2.useDebugValue = function() {
    };
    exports2.useDeferredValue = function(value, initialValue) {
      return ReactSharedInternals.H.useDeferredValue(value, initialValue);
    };
    exports2.useEffect = function(create, deps) {
      return ReactSharedInternals.H.useEffect(create, deps);
    };
    exports2.useEffectEvent = function(callback) {
      return ReactSharedInternals.H.useEffectEvent(callback);
    };
    exports2.useId = function() {
      return ReactSharedInternals.H.useId();
    };
    exports2.useImperativeHandle = function(ref, create, deps) {
      return ReactSharedInternals.H.useImperativeHandle(ref, create, deps);
    };
    exports2.useInsertionEffect = function(create, deps) {
      return ReactSharedInternals.H.useInsertionEffect(create, deps);
    };
    exports2.useLayoutEffect = function(create, deps) {
      return ReactSharedInternals.H.useLayoutEffect(create, deps);
    };
    exports2.useMemo = function(create, deps) {
      return ReactSharedInternals.H.useMemo(create, deps);
    };
    exports2.useOptimistic = function(passthrough, reducer) {
      return ReactSharedInternals.H.useOptimistic(passthrough, reducer);
    };
    exports2.useReducer = function(reducer, initialArg, init) {
      return ReactSharedInternals.H.useReducer(reducer, initialArg, init);
    };
    exports2.useRef = function(initialValue) {
      return ReactSharedInternals.H.useRef(initialValue);
    };
    exports2.useState = function(initialState) {
      return ReactSharedInternals.H.useState(initialState);
    };
    exports2.useSyncExternalStore = function(subscribe2, getSnapshot, getServerSnapshot) {
      return ReactSharedInternals.H.useSyncExternalStore(
        subscribe2,
        getSnapshot,
        getServerSnapshot
      );
    };
    exports2.useTransition = function() {
      return ReactSharedInternals.H.useTransition();
    };
    exports2.version = "19.2.3";
  }
});

// node_modules/react/cjs/react.development.js
var require_react_development = __commonJS({
  "node_modules/react/cjs/react.development.js"(exports2, module2) {
    "use strict";
    "production" !== process.env.NODE_ENV && (function() {
      function defineDeprecationWarning(methodName, info) {
        Object.defineProperty(Component.prototype, methodName, {
          get: function() {
            console.warn(
              "%s(...) is deprecated in plain JavaScript React classes. %s",
              info[0],
              info[1]
            );
          }
        });
      }
      function getIteratorFn(maybeIterable) {
        if (null === maybeIterable || "object" !== typeof maybeIterable)
          return null;
        maybeIterable = MAYBE_ITERATOR_SYMBOL && maybeIterable[MAYBE_ITERATOR_SYMBOL] || maybeIterable["@@iterator"];
        return "function" === typeof maybeIterable ? maybeIterable : null;
      }
      function warnNoop(publicInstance, callerName) {
        publicInstance = (publicInstance = publicInstance.constructor) && (publicInstance.displayName || publicInstance.name) || "ReactClass";
        var warningKey = publicInstance + "." + callerName;
        didWarnStateUpdateForUnmountedComponent[warningKey] || (console.error(
          "Can't call %s on a component that is not yet mounted. This is a no-op, but it might indicate a bug in your application. Instead, assign to `this.state` directly or define a `state = {};` class property with the desired state in the %s component.",
          callerName,
          publicInstance
        ), didWarnStateUpdateForUnmountedComponent[warningKey] = true);
      }
      function Component(props, context, updater) {
        this.props = props;
        this.context = context;
        this.refs = emptyObject;
        this.updater = updater || ReactNoopUpdateQueue;
      }
      function ComponentDummy() {
      }
      function PureComponent(props, context, updater) {
        this.props = props;
        this.context = context;
        this.refs = emptyObject;
        this.updater = updater || ReactNoopUpdateQueue;
      }
      function noop() {
      }
      function testStringCoercion(value) {
        return "" + value;
      }
      function checkKeyStringCoercion(value) {
        try {
          testStringCoercion(value);
          var JSCompiler_inline_result = false;
        } catch (e) {
          JSCompiler_inline_result = true;
        }
        if (JSCompiler_inline_result) {
          JSCompiler_inline_result = console;
          var JSCompiler_temp_const = JSCompiler_inline_result.error;
          var JSCompiler_inline_result$jscomp$0 = "function" === typeof Symbol && Symbol.toStringTag && value[Symbol.toStringTag] || value.constructor.name || "Object";
          JSCompiler_temp_const.call(
            JSCompiler_inline_result,
            "The provided key is an unsupported type %s. This value must be coerced to a string before using it here.",
            JSCompiler_inline_result$jscomp$0
          );
          return testStringCoercion(value);
        }
      }
      function getComponentNameFromType(type) {
        if (null == type) return null;
        if ("function" === typeof type)
          return type.$$typeof === REACT_CLIENT_REFERENCE ? null : type.displayName || type.name || null;
        if ("string" === typeof type) return type;
        switch (type) {
          case REACT_FRAGMENT_TYPE:
            return "Fragment";
          case REACT_PROFILER_TYPE:
            return "Profiler";
          case REACT_STRICT_MODE_TYPE:
            return "StrictMode";
          case REACT_SUSPENSE_TYPE:
            return "Suspense";
          case REACT_SUSPENSE_LIST_TYPE:
            return "SuspenseList";
          case REACT_ACTIVITY_TYPE:
            return "Activity";
        }
        if ("object" === typeof type)
          switch ("number" === typeof type.tag && console.error(
            "Received an unexpected object in getComponentNameFromType(). This is likely a bug in React. Please file an issue."
          ), type.$$typeof) {
            case REACT_PORTAL_TYPE:
              return "Portal";
            case REACT_CONTEXT_TYPE:
              return type.displayName || "Context";
            case REACT_CONSUMER_TYPE:
              return (type._context.displayName || "Context") + ".Consumer";
            case REACT_FORWARD_REF_TYPE:
              var innerType = type.render;
              type = type.displayName;
              type || (type = innerType.displayName || innerType.name || "", type = "" !== type ? "ForwardRef(" + type + ")" : "ForwardRef");
              return type;
            case REACT_MEMO_TYPE:
              return innerType = type.displayName || null, null !== innerType ? innerType : getComponentNameFromType(type.type) || "Memo";
            case REACT_LAZY_TYPE:
              innerType = type._payload;
              type = type._init;
              try {
                return getComponentNameFromType(type(innerType));
              } catch (x) {
              }
          }
        return null;
      }
      function getTaskName(type) {
        if (type === REACT_FRAGMENT_TYPE) return "<>";
        if ("object" === typeof type && null !== type && type.$$typeof === REACT_LAZY_TYPE)
          return "<...>";
        try {
          var name = getComponentNameFromType(type);
          return name ? "<" + name + ">" : "<...>";
        } catch (x) {
          return "<...>";
        }
      }
      function getOwner() {
        var dispatcher = ReactSharedInternals.A;
        return null === dispatcher ? null : dispatcher.getOwner();
      }
      function UnknownOwner() {
        return Error("react-stack-top-frame");
      }
      function hasValidKey(config) {
        if (hasOwnProperty.call(config, "key")) {
          var getter = Object.getOwnPropertyDescriptor(config, "key").get;
          if (getter && getter.isReactWarning) return false;
        }
        return void 0 !== config.key;
      }
      function defineKeyPropWarningGetter(props, displayName) {
        function warnAboutAccessingKey() {
          specialPropKeyWarningShown || (specialPropKeyWarningShown = true, console.error(
            "%s: `key` is not a prop. Trying to access it will result in `undefined` being returned. If you need to access the same value within the child component, you should pass it as a different prop. (https://react.dev/link/special-props)",
            displayName
          ));
        }
        warnAboutAccessingKey.isReactWarning = true;
        Object.defineProperty(props, "key", {
          get: warnAboutAccessingKey,
          configurable: true
        });
      }
      function elementRefGetterWithDeprecationWarning() {
        var componentName = getComponentNameFromType(this.type);
        didWarnAboutElementRef[componentName] || (didWarnAboutElementRef[componentName] = true, console.error(
          "Accessing element.ref was removed in React 19. ref is now a regular prop. It will be removed from the JSX Element type in a future release."
        ));
        componentName = this.props.ref;
        return void 0 !== componentName ? componentName : null;
      }
      function ReactElement(type, key, props, owner, debugStack, debugTask) {
        var refProp = props.ref;
        type = {
          $$typeof: REACT_ELEMENT_TYPE,
          type,
          key,
          props,
          _owner: owner
        };
        null !== (void 0 !== refProp ? refProp : null) ? Object.defineProperty(type, "ref", {
          enumerable: false,
          get: elementRefGetterWithDeprecationWarning
        }) : Object.defineProperty(type, "ref", { enumerable: false, value: null });
        type._store = {};
        Object.defineProperty(type._store, "validated", {
          configurable: false,
          enumerable: false,
          writable: true,
          value: 0
        });
        Object.defineProperty(type, "_debugInfo", {
          configurable: false,
          enumerable: false,
          writable: true,
          value: null
        });
        Object.defineProperty(type, "_debugStack", {
          configurable: false,
          enumerable: false,
          writable: true,
          value: debugStack
        });
        Object.defineProperty(type, "_debugTask", {
          configurable: false,
          enumerable: false,
          writable: true,
          value: debugTask
        });
        Object.freeze && (Object.freeze(type.props), Object.freeze(type));
        return type;
      }
      function cloneAndReplaceKey(oldElement, newKey) {
        newKey = ReactElement(
          oldElement.type,
          newKey,
          oldElement.props,
          oldElement._owner,
          oldElement._debugStack,
          oldElement._debugTask
        );
        oldElement._store && (newKey._store.validated = oldElement._store.validated);
        return newKey;
      }
      function validateChildKeys(node) {
        isValidElement(node) ? node._store && (node._store.validated = 1) : "object" === typeof node && null !== node && node.$$typeof === REACT_LAZY_TYPE && ("fulfilled" === node._payload.status ? isValidElement(node._payload.value) && node._payload.value._store && (node._payload.value._store.validated = 1) : node._store && (node._store.validated = 1));
      }
      function isValidElement(object) {
        return "object" === typeof object && null !== object && object.$$typeof === REACT_ELEMENT_TYPE;
      }
      function escape(key) {
        var escaperLookup = { "=": "=0", ":": "=2" };
        return "$" + key.replace(/[=:]/g, function(match) {
          return escaperLookup[match];
        });
      }
      function getElementKey(element, index) {
        return "object" === typeof element && null !== element && null != element.key ? (checkKeyStringCoercion(element.key), escape("" + element.key)) : index.toString(36);
      }
      function resolveThenable(thenable) {
        switch (thenable.status) {
          case "fulfilled":
            return thenable.value;
          case "rejected":
            throw thenable.reason;
          default:
            switch ("string" === typeof thenable.status ? thenable.then(noop, noop) : (thenable.status = "pending", thenable.then(
              function(fulfilledValue) {
                "pending" === thenable.status && (thenable.status = "fulfilled", thenable.value = fulfilledValue);
              },
              function(error) {
                "pending" === thenable.status && (thenable.status = "rejected", thenable.reason = error);
              }
            )), thenable.status) {
              case "fulfilled":
                return thenable.value;
              case "rejected":
                throw thenable.reason;
            }
        }
        throw thenable;
      }
      function mapIntoArray(children, array, escapedPrefix, nameSoFar, callback) {
        var type = typeof children;
        if ("undefined" === type || "boolean" === type) children = null;
        var invokeCallback = false;
        if (null === children) invokeCallback = true;
        else
          switch (type) {
            case "bigint":
            case "string":
            case "number":
              invokeCallback = true;
              break;
            case "object":
              switch (children.$$typeof) {
                case REACT_ELEMENT_TYPE:
                case REACT_PORTAL_TYPE:
                  invokeCallback = true;
                  break;
                case REACT_LAZY_TYPE:
                  return invokeCallback = children._init, mapIntoArray(
                    invokeCallback(children._payload),
                    array,
                    escapedPrefix,
                    nameSoFar,
                    callback
                  );
              }
          }
        if (invokeCallback) {
          invokeCallback = children;
          callback = callback(invokeCallback);
          var childKey = "" === nameSoFar ? "." + getElementKey(invokeCallback, 0) : nameSoFar;
          isArrayImpl(callback) ? (escapedPrefix = "", null != childKey && (escapedPrefix = childKey.replace(userProvidedKeyEscapeRegex, "$&/") + "/"), mapIntoArray(callback, array, escapedPrefix, "", function(c) {
            return c;
          })) : null != callback && (isValidElement(callback) && (null != callback.key && (invokeCallback && invokeCallback.key === callback.key || checkKeyStringCoercion(callback.key)), escapedPrefix = cloneAndReplaceKey(
            callback,
            escapedPrefix + (null == callback.key || invokeCallback && invokeCallback.key === callback.key ? "" : ("" + callback.key).replace(
              userProvidedKeyEscapeRegex,
              "$&/"
            ) + "/") + childKey
          ), "" !== nameSoFar && null != invokeCallback && isValidElement(invokeCallback) && null == invokeCallback.key && invokeCallback._store && !invokeCallback._store.validated && (escapedPrefix._store.validated = 2), callback = escapedPrefix), array.push(callback));
          return 1;
        }
        invokeCallback = 0;
        childKey = "" === nameSoFar ? "." : nameSoFar + ":";
        if (isArrayImpl(children))
          for (var i = 0; i < children.length; i++)
            nameSoFar = children[i], type = childKey + getElementKey(nameSoFar, i), invokeCallback += mapIntoArray(
              nameSoFar,
              array,
              escapedPrefix,
              type,
              callback
            );
        else if (i = getIteratorFn(children), "function" === typeof i)
          for (i === children.entries && (didWarnAboutMaps || console.warn(
            "Using Maps as children is not supported. Use an array of keyed ReactElements instead."
          ), didWarnAboutMaps = true), children = i.call(children), i = 0; !(nameSoFar = children.next()).done; )
            nameSoFar = nameSoFar.value, type = childKey + getElementKey(nameSoFar, i++), invokeCallback += mapIntoArray(
              nameSoFar,
              array,
              escapedPrefix,
              type,
              callback
            );
        else if ("object" === type) {
          if ("function" === typeof children.then)
            return mapIntoArray(
              resolveThenable(children),
              array,
              escapedPrefix,
              nameSoFar,
              callback
            );
          array = String(children);
          throw Error(
            "Objects are not valid as a React child (found: " + ("[object Object]" === array ? "object with keys {" + Object.keys(children).join(", ") + "}" : array) + "). If you meant to render a collection of children, use an array instead."
          );
        }
        return invokeCallback;
      }
      function mapChildren(children, func, context) {
        if (null == children) return children;
        var result2 = [], count2 = 0;
        mapIntoArray(children, result2, "", "", function(child) {
          return func.call(context, child, count2++);
        });
        return result2;
      }
      function lazyInitializer(payload) {
        if (-1 === payload._status) {
          var ioInfo = payload._ioInfo;
          null != ioInfo && (ioInfo.start = ioInfo.end = performance.now());
          ioInfo = payload._result;
          var thenable = ioInfo();
          thenable.then(
            function(moduleObject) {
              if (0 === payload._status || -1 === payload._status) {
                payload._status = 1;
                payload._result = moduleObject;
                var _ioInfo = payload._ioInfo;
                null != _ioInfo && (_ioInfo.end = performance.now());
                void 0 === thenable.status && (thenable.status = "fulfilled", thenable.value = moduleObject);
              }
            },
            function(error) {
              if (0 === payload._status || -1 === payload._status) {
                payload._status = 2;
                payload._result = error;
                var _ioInfo2 = payload._ioInfo;
                null != _ioInfo2 && (_ioInfo2.end = performance.now());
                void 0 === thenable.status && (thenable.status = "rejected", thenable.reason = error);
              }
            }
          );
          ioInfo = payload._ioInfo;
          if (null != ioInfo) {
            ioInfo.value = thenable;
            var displayName = thenable.displayName;
            "string" === typeof displayName && (ioInfo.name = displayName);
          }
          -1 === payload._status && (payload._status = 0, payload._result = thenable);
        }
        if (1 === payload._status)
          return ioInfo = payload._result, void 0 === ioInfo && console.error(
            "lazy: Expected the result of a dynamic import() call. Instead received: %s\n\nYour code should look like: \n  const MyComponent = lazy(() => import('./MyComponent'))\n\nDid you accidentally put curly braces around the import?",
            ioInfo
          ), "default" in ioInfo || console.error(
            "lazy: Expected the result of a dynamic import() call. Instead received: %s\n\nYour code should look like: \n  const MyComponent = lazy(() => import('./MyComponent'))",
            ioInfo
          ), ioInfo.default;
        throw payload._result;
      }
      function resolveDispatcher() {
        var dispatcher = ReactSharedInternals.H;
        null === dispatcher && console.error(
          "Invalid hook call. Hooks can only be called inside of the body of a function component. This could happen for one of the following reasons:\n1. You might have mismatching versions of React and the renderer (such as React DOM)\n2. You might be breaking the Rules of Hooks\n3. You might have more than one copy of React in the same app\nSee https://react.dev/link/invalid-hook-call for tips about how to debug and fix this problem."
        );
        return dispatcher;
      }
      function releaseAsyncTransition() {
        ReactSharedInternals.asyncTransitions--;
      }
      function enqueueTask(task) {
        if (null === enqueueTaskImpl)
          try {
            var requireString = ("require" + Math.random()).slice(0, 7);
            enqueueTaskImpl = (module2 && module2[requireString]).call(
              module2,
              "timers"
            ).setImmediate;
          } catch (_err) {
            enqueueTaskImpl = function(callback) {
              false === didWarnAboutMessageChannel && (didWarnAboutMessageChannel = true, "undefined" === typeof MessageChannel && console.error(
                "This browser does not have a MessageChannel implementation, so enqueuing tasks via await act(async () => ...) will fail. Please file an issue at https://github.com/facebook/react/issues if you encounter this warning."
              ));
              var channel = new MessageChannel();
              channel.port1.onmessage = callback;
              channel.port2.postMessage(void 0);
            };
          }
        return enqueueTaskImpl(task);
      }
      function aggregateErrors(errors) {
        return 1 < errors.length && "function" === typeof AggregateError ? new AggregateError(errors) : errors[0];
      }
      function popActScope(prevActQueue, prevActScopeDepth) {
        prevActScopeDepth !== actScopeDepth - 1 && console.error(
          "You seem to have overlapping act() calls, this is not supported. Be sure to await previous act() calls before making a new one. "
        );
        actScopeDepth = prevActScopeDepth;
      }
      function recursivelyFlushAsyncActWork(returnValue, resolve, reject) {
        var queue = ReactSharedInternals.actQueue;
        if (null !== queue)
          if (0 !== queue.length)
            try {
              flushActQueue(queue);
              enqueueTask(function() {
                return recursivelyFlushAsyncActWork(returnValue, resolve, reject);
              });
              return;
            } catch (error) {
              ReactSharedInternals.thrownErrors.push(error);
            }
          else ReactSharedInternals.actQueue = null;
        0 < ReactSharedInternals.thrownErrors.length ? (queue = aggregateErrors(ReactSharedInternals.thrownErrors), ReactSharedInternals.thrownErrors.length = 0, reject(queue)) : resolve(returnValue);
      }
      function flushActQueue(queue) {
        if (!isFlushing) {
          isFlushing = true;
          var i = 0;
          try {
            for (; i < queue.length; i++) {
              var callback = queue[i];
              do {
                ReactSharedInternals.didUsePromise = false;
                var continuation = callback(false);
                if (null !== continuation) {
                  if (ReactSharedInternals.didUsePromise) {
                    queue[i] = callback;
                    queue.splice(0, i);
                    return;
                  }
                  callback = continuation;
                } else break;
              } while (1);
            }
            queue.length = 0;
          } catch (error) {
            queue.splice(0, i + 1), ReactSharedInternals.thrownErrors.push(error);
          } finally {
            isFlushing = false;
          }
        }
      }
      "undefined" !== typeof __REACT_DEVTOOLS_GLOBAL_HOOK__ && "function" === typeof __REACT_DEVTOOLS_GLOBAL_HOOK__.registerInternalModuleStart && __REACT_DEVTOOLS_GLOBAL_HOOK__.registerInternalModuleStart(Error());
      var REACT_ELEMENT_TYPE = /* @__PURE__ */ Symbol.for("react.transitional.element"), REACT_PORTAL_TYPE = /* @__PURE__ */ Symbol.for("react.portal"), REACT_FRAGMENT_TYPE = /* @__PURE__ */ Symbol.for("react.fragment"), REACT_STRICT_MODE_TYPE = /* @__PURE__ */ Symbol.for("react.strict_mode"), REACT_PROFILER_TYPE = /* @__PURE__ */ Symbol.for("react.profiler"), REACT_CONSUMER_TYPE = /* @__PURE__ */ Symbol.for("react.consumer"), REACT_CONTEXT_TYPE = /* @__PURE__ */ Symbol.for("react.context"), REACT_FORWARD_REF_TYPE = /* @__PURE__ */ Symbol.for("react.forward_ref"), REACT_SUSPENSE_TYPE = /* @__PURE__ */ Symbol.for("react.suspense"), REACT_SUSPENSE_LIST_TYPE = /* @__PURE__ */ Symbol.for("react.suspense_list"), REACT_MEMO_TYPE = /* @__PURE__ */ Symbol.for("react.memo"), REACT_LAZY_TYPE = /* @__PURE__ */ Symbol.for("react.lazy"), REACT_ACTIVITY_TYPE = /* @__PURE__ */ Symbol.for("react.activity"), MAYBE_ITERATOR_SYMBOL = Symbol.iterator, didWarnStateUpdateForUnmountedComponent = {}, ReactNoopUpdateQueue = {
        isMounted: function() {
          return false;
        },
        enqueueForceUpdate: function(publicInstance) {
          warnNoop(publicInstance, "forceUpdate");
        },
        enqueueReplaceState: function(publicInstance) {
          warnNoop(publicInstance, "replaceState");
        },
        enqueueSetState: function(publicInstance) {
          warnNoop(publicInstance, "setState");
        }
      }, assign = Object.assign, emptyObject = {};
      Object.freeze(emptyObject);
      Component.prototype.isReactComponent = {};
      Component.prototype.setState = function(partialState, callback) {
        if ("object" !== typeof partialState && "function" !== typeof partialState && null != partialState)
          throw Error(
            "takes an object of state variables to update or a function which returns an object of state variables."
          );
        this.updater.enqueueSetState(this, partialState, callback, "setState");
      };
      Component.prototype.forceUpdate = function(callback) {
        this.updater.enqueueForceUpdate(this, callback, "forceUpdate");
      };
      var deprecatedAPIs = {
        isMounted: [
          "isMounted",
          "Instead, make sure to clean up subscriptions and pending requests in componentWillUnmount to prevent memory leaks."
        ],
        replaceState: [
          "replaceState",
          "Refactor your code to use setState instead (see https://github.com/facebook/react/issues/3236)."
        ]
      };
      for (fnName in deprecatedAPIs)
        deprecatedAPIs.hasOwnProperty(fnName) && defineDeprecationWarning(fnName, deprecatedAPIs[fnName]);
      ComponentDummy.prototype = Component.prototype;
      deprecatedAPIs = PureComponent.prototype = new ComponentDummy();
      deprecatedAPIs.constructor = PureComponent;
      assign(deprecatedAPIs, Component.prototype);
      deprecatedAPIs.isPureReactComponent = true;
      var isArrayImpl = Array.isArray, REACT_CLIENT_REFERENCE = /* @__PURE__ */ Symbol.for("react.client.reference"), ReactSharedInternals = {
        H: null,
        A: null,
        T: null,
        S: null,
        actQueue: null,
        asyncTransitions: 0,
        isBatchingLegacy: false,
        didScheduleLegacyUpdate: false,
        didUsePromise: false,
        thrownErrors: [],
        getCurrentStack: null,
        recentlyCreatedOwnerStacks: 0
      }, hasOwnProperty = Object.prototype.hasOwnProperty, createTask = console.createTask ? console.createTask : function() {
        return null;
      };
      deprecatedAPIs = {
        react_stack_bottom_frame: function(callStackForError) {
          return callStackForError();
        }
      };
      var specialPropKeyWarningShown, didWarnAboutOldJSXRuntime;
      var didWarnAboutElementRef = {};
      var unknownOwnerDebugStack = deprecatedAPIs.react_stack_bottom_frame.bind(
        deprecatedAPIs,
        UnknownOwner
      )();
      var unknownOwnerDebugTask = createTask(getTaskName(UnknownOwner));
      var didWarnAboutMaps = false, userProvidedKeyEscapeRegex = /\/+/g, reportGlobalError = "function" === typeof reportError ? reportError : function(error) {
        if ("object" === typeof window && "function" === typeof window.ErrorEvent) {
          var event = new window.ErrorEvent("error", {
            bubbles: true,
            cancelable: true,
            message: "object" === typeof error && null !== error && "string" === typeof error.message ? String(error.message) : String(error),
            error
          });
          if (!window.dispatchEvent(event)) return;
        } else if ("object" === typeof process && "function" === typeof process.emit) {
          process.emit("uncaughtException", error);
          return;
        }
        console.error(error);
      }, didWarnAboutMessageChannel = false, enqueueTaskImpl = null, actScopeDepth = 0, didWarnNoAwaitAct = false, isFlushing = false, queueSeveralMicrotasks = "function" === typeof queueMicrotask ? function(callback) {
        queueMicrotask(function() {
          return queueMicrotask(callback);
        });
      } : enqueueTask;
      deprecatedAPIs = Object.freeze({
        __proto__: null,
        c: function(size) {
          return resolveDispatcher().useMemoCache(size);
        }
      });
      var fnName = {
        map: mapChildren,
        forEach: function(children, forEachFunc, forEachContext) {
          mapChildren(
            children,
            function() {
              forEachFunc.apply(this, arguments);
            },
            forEachContext
          );
        },
        count: function(children) {
          var n = 0;
          mapChildren(children, function() {
            n++;
          });
          return n;
        },
        toArray: function(children) {
          return mapChildren(children, function(child) {
            return child;
          }) || [];
        },
        only: function(children) {
          if (!isValidElement(children))
            throw Error(
              "React.Children.only expected to receive a single React element child."
            );
          return children;
        }
      };
      exports2.Activity = REACT_ACTIVITY_TYPE;
      exports2.Children = fnName;
      exports2.Component = Component;
      exports2.Fragment = REACT_FRAGMENT_TYPE;
      exports2.Profiler = REACT_PROFILER_TYPE;
      exports2.PureComponent = PureComponent;
      exports2.StrictMode = REACT_STRICT_MODE_TYPE;
      exports2.Suspense = REACT_SUSPENSE_TYPE;
      exports2.__CLIENT_INTERNALS_DO_NOT_USE_OR_WARN_USERS_THEY_CANNOT_UPGRADE = ReactSharedInternals;
      exports2.__COMPILER_RUNTIME = deprecatedAPIs;
      exports2.act = function(callback) {
        var prevActQueue = ReactSharedInternals.actQueue, prevActScopeDepth = actScopeDepth;
        actScopeDepth++;
        var queue = ReactSharedInternals.actQueue = null !== prevActQueue ? prevActQueue : [], didAwaitActCall = false;
        try {
          var result2 = callback();
        } catch (error) {
          ReactSharedInternals.thrownErrors.push(error);
        }
        if (0 < ReactSharedInternals.thrownErrors.length)
          throw popActScope(prevActQueue, prevActScopeDepth), callback = aggregateErrors(ReactSharedInternals.thrownErrors), ReactSharedInternals.thrownErrors.length = 0, callback;
        if (null !== result2 && "object" === typeof result2 && "function" === typeof result2.then) {
          var thenable = result2;
          queueSeveralMicrotasks(function() {
            didAwaitActCall || didWarnNoAwaitAct || (didWarnNoAwaitAct = true, console.error(
              "You called act(async () => ...) without await. This could lead to unexpected testing behaviour, interleaving multiple act calls and mixing their scopes. You should - await act(async () => ...);"
            ));
          });
          return {
            then: function(resolve, reject) {
              didAwaitActCall = true;
              thenable.then(
                function(returnValue) {
                  popActScope(prevActQueue, prevActScopeDepth);
                  if (0 === prevActScopeDepth) {
                    try {
                      flushActQueue(queue), enqueueTask(function() {
                        return recursivelyFlushAsyncActWork(
                          returnValue,
                          resolve,
                          reject
                        );
                      });
                    } catch (error$0) {
                      ReactSharedInternals.thrownErrors.push(error$0);
                    }
                    if (0 < ReactSharedInternals.thrownErrors.length) {
                      var _thrownError = aggregateErrors(
                        ReactSharedInternals.thrownErrors
                      );
                      ReactSharedInternals.thrownErrors.length = 0;
                      reject(_thrownError);
                    }
                  } else resolve(returnValue);
                },
                function(error) {
                  popActScope(prevActQueue, prevActScopeDepth);
                  0 < ReactSharedInternals.thrownErrors.length ? (error = aggregateErrors(
                    ReactSharedInternals.thrownErrors
                  ), ReactSharedInternals.thrownErrors.length = 0, reject(error)) : reject(error);
                }
              );
            }
          };
        }
        var returnValue$jscomp$0 = result2;
        popActScope(prevActQueue, prevActScopeDepth);
        0 === prevActScopeDepth && (flushActQueue(queue), 0 !== queue.length && queueSeveralMicrotasks(function() {
          didAwaitActCall || didWarnNoAwaitAct || (didWarnNoAwaitAct = true, console.error(
            "A component suspended inside an `act` scope, but the `act` call was not awaited. When testing React components that depend on asynchronous data, you must await the result:\n\nawait act(() => ...)"
          ));
        }), ReactSharedInternals.actQueue = null);
        if (0 < ReactSharedInternals.thrownErrors.length)
          throw callback = aggregateErrors(ReactSharedInternals.thrownErrors), ReactSharedInternals.thrownErrors.length = 0, callback;
        return {
          then: function(resolve, reject) {
            didAwaitActCall = true;
            0 === prevActScopeDepth ? (ReactSharedInternals.actQueue = queue, enqueueTask(function() {
              return recursivelyFlushAsyncActWork(
                returnValue$jscomp$0,
                resolve,
                reject
              );
            })) : resolve(returnValue$jscomp$0);
          }
        };
      };
      exports2.cache = function(fn) {
        return function() {
          return fn.apply(null, arguments);
        };
      };
      exports2.cacheSignal = function() {
        return null;
      };
      exports2.captureOwnerStack = function() {
        var getCurrentStack = ReactSharedInternals.getCurrentStack;
        return null === getCurrentStack ? null : getCurrentStack();
      };
      exports2.cloneElement = function(element, config, children) {
        if (null === element || void 0 === element)
          throw Error(
            "The argument must be a React element, but you passed " + element + "."
          );
        var props = assign({}, element.props), key = element.key, owner = element._owner;
        if (null != config) {
          var JSCompiler_inline_result;
          a: {
            if (hasOwnProperty.call(config, "ref") && (JSCompiler_inline_result = Object.getOwnPropertyDescriptor(
              config,
              "ref"
            ).get) && JSCompiler_inline_result.isReactWarning) {
              JSCompiler_inline_result = false;
              break a;
            }
            JSCompiler_inline_result = void 0 !== config.ref;
          }
          JSCompiler_inline_result && (owner = getOwner());
          hasValidKey(config) && (checkKeyStringCoercion(config.key), key = "" + config.key);
          for (propName in config)
            !hasOwnProperty.call(config, propName) || "key" === propName || "__self" === propName || "__source" === propName || "ref" === propName && void 0 === config.ref || (props[propName] = config[propName]);
        }
        var propName = arguments.length - 2;
        if (1 === propName) props.children = children;
        else if (1 < propName) {
          JSCompiler_inline_result = Array(propName);
          for (var i = 0; i < propName; i++)
            JSCompiler_inline_result[i] = arguments[i + 2];
          props.children = JSCompiler_inline_result;
        }
        props = ReactElement(
          element.type,
          key,
          props,
          owner,
          element._debugStack,
          element._debugTask
        );
        for (key = 2; key < arguments.length; key++)
          validateChildKeys(arguments[key]);
        return props;
      };
      exports2.createContext = function(defaultValue) {
        defaultValue = {
          $$typeof: REACT_CONTEXT_TYPE,
          _currentValue: defaultValue,
          _currentValue2: defaultValue,
          _threadCount: 0,
          Provider: null,
          Consumer: null
        };
        defaultValue.Provider = defaultValue;
        defaultValue.Consumer = {
          $$typeof: REACT_CONSUMER_TYPE,
          _context: defaultValue
        };
        defaultValue._currentRenderer = null;
        defaultValue._currentRenderer2 = null;
        return defaultValue;
      };
      exports2.createElement = function(type, config, children) {
        for (var i = 2; i < arguments.length; i++)
          validateChildKeys(arguments[i]);
        i = {};
        var key = null;
        if (null != config)
          for (propName in didWarnAboutOldJSXRuntime || !("__self" in config) || "key" in config || (didWarnAboutOldJSXRuntime = true, console.warn(
            "Your app (or one of its dependencies) is using an outdated JSX transform. Update to the modern JSX transform for faster performance: https://react.dev/link/new-jsx-transform"
          )), hasValidKey(config) && (checkKeyStringCoercion(config.key), key = "" + config.key), config)
            hasOwnProperty.call(config, propName) && "key" !== propName && "__self" !== propName && "__source" !== propName && (i[propName] = config[propName]);
        var childrenLength = arguments.length - 2;
        if (1 === childrenLength) i.children = children;
        else if (1 < childrenLength) {
          for (var childArray = Array(childrenLength), _i = 0; _i < childrenLength; _i++)
            childArray[_i] = arguments[_i + 2];
          Object.freeze && Object.freeze(childArray);
          i.children = childArray;
        }
        if (type && type.defaultProps)
          for (propName in childrenLength = type.defaultProps, childrenLength)
            void 0 === i[propName] && (i[propName] = childrenLength[propName]);
        key && defineKeyPropWarningGetter(
          i,
          "function" === typeof type ? type.displayName || type.name || "Unknown" : type
        );
        var propName = 1e4 > ReactSharedInternals.recentlyCreatedOwnerStacks++;
        return ReactElement(
          type,
          key,
          i,
          getOwner(),
          propName ? Error("react-stack-top-frame") : unknownOwnerDebugStack,
          propName ? createTask(getTaskName(type)) : unknownOwnerDebugTask
        );
      };
      exports2.createRef = function() {
        var refObject = { current: null };
        Object.seal(refObject);
        return refObject;
      };
      exports2.forwardRef = function(render) {
        null != render && render.$$typeof === REACT_MEMO_TYPE ? console.error(
          "forwardRef requires a render function but received a `memo` component. Instead of forwardRef(memo(...)), use memo(forwardRef(...))."
        ) : "function" !== typeof render ? console.error(
          "forwardRef requires a render function but was given %s.",
          null === render ? "null" : typeof render
        ) : 0 !== render.length && 2 !== render.length && console.error(
          "forwardRef render functions accept exactly two parameters: props and ref. %s",
          1 === render.length ? "Did you forget to use the ref parameter?" : "Any additional parameter will be undefined."
        );
        null != render && null != render.defaultProps && console.error(
          "forwardRef render functions do not support defaultProps. Did you accidentally pass a React component?"
        );
        var elementType = { $$typeof: REACT_FORWARD_REF_TYPE, render }, ownName;
        Object.defineProperty(elementType, "displayName", {
          enumerable: false,
          configurable: true,
          get: function() {
            return ownName;
          },
          set: function(name) {
            ownName = name;
            render.name || render.displayName || (Object.defineProperty(render, "name", { value: name }), render.displayName = name);
          }
        });
        return elementType;
      };
      exports2.isValidElement = isValidElement;
      exports2.lazy = function(ctor) {
        ctor = { _status: -1, _result: ctor };
        var lazyType = {
          $$typeof: REACT_LAZY_TYPE,
          _payload: ctor,
          _init: lazyInitializer
        }, ioInfo = {
          name: "lazy",
          start: -1,
          end: -1,
          value: null,
          owner: null,
          debugStack: Error("react-stack-top-frame"),
          debugTask: console.createTask ? console.createTask("lazy()") : null
        };
        ctor._ioInfo = ioInfo;
        lazyType._debugInfo = [{ awaited: ioInfo }];
        return lazyType;
      };
      exports2.memo = function(type, compare) {
        null == type && console.error(
          "memo: The first argument must be a component. Instead received: %s",
          null === type ? "null" : typeof type
        );
        compare = {
          $$typeof: REACT_MEMO_TYPE,
          type,
          compare: void 0 === compare ? null : compare
        };
        var ownName;
        Object.defineProperty(compare, "displayName", {
          enumerable: false,
          configurable: true,
          get: function() {
            return ownName;
          },
          set: function(name) {
            ownName = name;
            type.name || type.displayName || (Object.defineProperty(type, "name", { value: name }), type.displayName = name);
          }
        });
        return compare;
      };
      exports2.startTransition = function(scope) {
        var prevTransition = ReactSharedInternals.T, currentTransition = {};
        currentTransition._updatedFibers = /* @__PURE__ */ new Set();
        ReactSharedInternals.T = currentTransition;
        try {
          var returnValue = scope(), onStartTransitionFinish = ReactSharedInternals.S;
          null !== onStartTransitionFinish && onStartTransitionFinish(currentTransition, returnValue);
          "object" === typeof returnValue && null !== returnValue && "function" === typeof returnValue.then && (ReactSharedInternals.asyncTransitions++, returnValue.then(releaseAsyncTransition, releaseAsyncTransition), returnValue.then(noop, reportGlobalError));
        } catch (error) {
          reportGlobalError(error);
        } finally {
          null === prevTransition && currentTransition._updatedFibers && (scope = currentTransition._updatedFibers.size, currentTransition._updatedFibers.clear(), 10 < scope && console.warn(
            "Detected a large number of updates inside startTransition. If this is due to a subscription please re-write it to use React provided hooks. Otherwise concurrent mode guarantees are off the table."
          )), null !== prevTransition && null !== currentTransition.types && (null !== prevTransition.types && prevTransition.types !== currentTransition.types && console.error(
            "We expected inner Transitions to have transferred the outer types set and that you cannot add to the outer Transition while inside the inner.This is a bug in React."
          ), prevTransition.types = currentTransition.types), ReactSharedInternals.T = prevTransition;
        }
      };
      exports2.unstable_useCacheRefresh = function() {
        return resolveDispatcher().useCacheRefresh();
      };
      exports2.use = function(usable) {
        return resolveDispatcher().use(usable);
      };
      exports2.useActionState = function(action, initialState, permalink) {
        return resolveDispatcher().useActionState(
          action,
          initialState,
          permalink
        );
      };
      exports2.useCallback = function(callback, deps) {
        return resolveDispatcher().useCallback(callback, deps);
      };
      exports2.useContext = function(Context) {
        var dispatcher = resolveDispatcher();
        Context.$$typeof === REACT_CONSUMER_TYPE && console.error(
          "Calling useContext(Context.Consumer) is not supported and will cause bugs. Did you mean to call useContext(Context) instead?"
        );
        return dispatcher.useContext(Context);
      };
      exports2.useDebugValue = function(value, formatterFn) {
        return resolveDispatcher().useDebugValue(value, formatterFn);
      };
      exports2.useDeferredValue = function(value, initialValue) {
        return resolveDispatcher().useDeferredValue(value, initialValue);
      };
      exports2.useEffect = function(create, deps) {
        null == create && console.warn(
          "React Hook useEffect requires an effect callback. Did you forget to pass a callback to the hook?"
        );
        return resolveDispatcher().useEffect(create, deps);
      };
      exports2.useEffectEvent = function(callback) {
        return resolveDispatcher().useEffectEvent(callback);
      };
      exports2.useId = function() {
        return resolveDispatcher().useId();
      };
      exports2.useImperativeHandle = function(ref, create, deps) {
        return resolveDispatcher().useImperativeHandle(ref, create, deps);
      };
      exports2.useInsertionEffect = function(create, deps) {
        null == create && console.warn(
          "React Hook useInsertionEffect requires an effect callback. Did you forget to pass a callback to the hook?"
        );
        return resolveDispatcher().useInsertionEffect(create, deps);
      };
      exports2.useLayoutEffect = function(create, deps) {
        null == create && console.warn(
          "React Hook useLayoutEffect requires an effect callback. Did you forget to pass a callback to the hook?"
        );
        return resolveDispatcher().useLayoutEffect(create, deps);
      };
      exports2.useMemo = function(create, deps) {
        return resolveDispatcher().useMemo(create, deps);
      };
      exports2.useOptimistic = function(passthrough, reducer) {
        return resolveDispatcher().useOptimistic(passthrough, reducer);
      };
      exports2.useReducer = function(reducer, initialArg, init) {
        return resolveDispatcher().useReducer(reducer, initialArg, init);
      };
      exports2.useRef = function(initialValue) {
        return resolveDispatcher().useRef(initialValue);
      };
      exports2.useState = function(initialState) {
        return resolveDispatcher().useState(initialState);
      };
      exports2.useSyncExternalStore = function(subscribe2, getSnapshot, getServerSnapshot) {
        return resolveDispatcher().useSyncExternalStore(
          subscribe2,
          getSnapshot,
          getServerSnapshot
        );
      };
      exports2.useTransition = function() {
        return resolveDispatcher().useTransition();
      };
      exports2.version = "19.2.3";
      "undefined" !== typeof __REACT_DEVTOOLS_GLOBAL_HOOK__ && "function" === typeof __REACT_DEVTOOLS_GLOBAL_HOOK__.registerInternalModuleStop && __REACT_DEVTOOLS_GLOBAL_HOOK__.registerInternalModuleStop(Error());
    })();
  }
});

// node_modules/react/index.js
var require_react = __commonJS({
  "node_modules/react/index.js"(exports2, module2) {
    "use strict";
    if (process.env.NODE_ENV === "production") {
      module2.exports = require_react_production();
    } else {
      module2.exports = require_react_development();
    }
  }
});

// device:react-native
var require_react_native = __commonJS({
  "device:react-native"(exports2, module2) {
    module2.exports = new Proxy(function() {
    }, { get: (_, key) => key === "__esModule" ? false : key === "then" ? void 0 : module2.exports, apply: () => module2.exports, construct: () => module2.exports });
  }
});

// apps/cashier/i18n/dictionaries.ts
function gather(areas) {
  return Object.assign({}, ...areas.keys().map((name) => areas(name).texts));
}
var init_dictionaries = __esm({
  "apps/cashier/i18n/dictionaries.ts"() {
    "use strict";
  }
});

// <stdin>
var stdin_exports = {};
__export(stdin_exports, {
  billLines: () => billLines,
  buildClosePayBody: () => buildClosePayBody,
  buildOpenTabBody: () => buildOpenTabBody,
  buildRefundableLines: () => buildRefundableLines,
  buildSaleBody: () => buildSaleBody,
  cancelMoney: () => cancelMoney,
  cancelPreview: () => cancelPreview,
  computeCartTotals: () => computeCartTotals,
  computeRefundPreview: () => computeRefundPreview,
  dueFor: () => dueFor,
  emptyCart: () => emptyCart,
  forfeitKeeps: () => forfeitKeeps,
  netFee: () => netFee,
  partialPayBill: () => partialPayBill,
  planHandBack: () => planHandBack,
  planPickup: () => planPickup,
  previewRefundCash: () => previewRefundCash,
  previewRefundTenders: () => previewRefundTenders,
  pricePayment: () => pricePayment,
  projectActiveTabLines: () => projectActiveTabLines,
  promotionsOfCart: () => promotionsOfCart,
  refundCashRuleFor: () => refundCashRuleFor,
  refundPickable: () => refundPickable,
  splitLinesOf: () => splitLinesOf,
  splitSourcesOf: () => splitSourcesOf,
  storedTabManualDiscount: () => storedTabManualDiscount,
  taxContextForCart: () => taxContextForCart,
  weighedWork: () => weighedWork,
  withGuestPaid: () => withGuestPaid
});
module.exports = __toCommonJS(stdin_exports);

// packages/domain/src/money/mulDiv.ts
function mulDivRemainder(a, b, c) {
  const product = a * b;
  if (Math.abs(product) > Number.MAX_SAFE_INTEGER) {
    const exact = BigInt(a) * BigInt(b);
    const divisor = BigInt(c);
    return { quotient: Number(exact / divisor), remainder: Number(exact % divisor) };
  }
  const remainder2 = product % c;
  return { quotient: (product - remainder2) / c, remainder: remainder2 };
}
function mulDivFloor(a, b, c) {
  return mulDivRemainder(a, b, c).quotient;
}
function mulDivHalfUp(a, b, c) {
  const { quotient, remainder: remainder2 } = mulDivRemainder(a, b, c);
  return 2 * Math.abs(remainder2) >= c ? quotient + Math.sign(remainder2) : quotient;
}

// packages/domain/src/money/percent.ts
var FULL_BP = 1e4;
function applyPercentBp(amount, bp, mode) {
  return mode === "truncate" ? mulDivFloor(amount, bp, FULL_BP) : mulDivHalfUp(amount, bp, FULL_BP);
}
function applyExclusiveTax(net, bp, mode) {
  const tax = applyPercentBp(net, bp, mode);
  return { base: net, tax, total: net + tax };
}
function extractInclusiveTax(gross, bp, mode) {
  const divide2 = mode === "half_up" ? mulDivHalfUp : mulDivFloor;
  const base = divide2(gross, FULL_BP, FULL_BP + bp);
  return { base, tax: gross - base, total: gross };
}

// packages/domain/src/money/lineTotals.ts
var MICROS_PER_UNIT = 1e6;
function lineGrossMinor(unitPrice, quantity) {
  if (Number.isInteger(quantity)) return mulDivHalfUp(unitPrice, quantity, 1);
  return mulDivHalfUp(Math.round(unitPrice), Math.round(quantity * MICROS_PER_UNIT), MICROS_PER_UNIT);
}

// packages/domain/src/bill/billLine.ts
var lineGross = (line) => lineGrossMinor(line.price, line.qty) + (line.lineAddOn ?? 0);
var isPaketComponent = (line) => Boolean(line.parentLocalId || line.parentServerLineId);
var isTimeLine = (line) => line.lineKind === "time" || line.lineKind === "time_adjust";
var isFixedCartLine = (line) => isTimeLine(line) || line.rentalFine === true || isPaketComponent(line);
var canDiscountLine = (line) => !isFixedCartLine(line) && !line.qtyUnitLabel && typeof line.lineAddOn !== "number" && !line.parentLocalId;
var lineDiscountGross = (line, cap = lineGross(line)) => canDiscountLine(line) ? clampDiscount(line.lineDiscount ?? 0, cap) : 0;
var clampDiscount = (wanted, cap) => Math.min(Math.max(Math.floor(wanted), 0), Math.max(cap, 0));

// packages/domain/src/money/amounts.ts
function addAmounts(amounts) {
  return amounts.reduce((sum2, amount) => sum2 + amount, 0);
}

// apps/cashier/order/customerName.ts
var ORDER_CUSTOMER_NAME_MAX = 80;
var normalizeCustomerName = (text) => [...text.trim()].slice(0, ORDER_CUSTOMER_NAME_MAX).join("").trimEnd() || null;
var effectiveCustomerName = (member, typed) => normalizeCustomerName(member?.name ?? "") ?? normalizeCustomerName(typed ?? "");

// apps/cashier/order/deliveryDetails.ts
var EMPTY_DELIVERY = { recipient: "", phone: "", address: "", fee: "" };
var deliveryFeeMinor = ({ fee }, isDelivery) => isDelivery ? Math.max(0, Number.parseInt(fee, 10) || 0) : 0;
function deliveryPayloadFields(details, isDelivery) {
  if (!isDelivery) return {};
  const [recipient, phone, address] = [details.recipient, details.phone, details.address].map(
    (text) => text.trim()
  );
  const fee = deliveryFeeMinor(details, isDelivery);
  return {
    ...recipient && { delivery_recipient: recipient },
    ...phone && { delivery_phone: phone },
    ...address && { delivery_address: address },
    ...fee && { delivery_fee_minor: fee }
  };
}
var storedDelivery = (bill) => ({
  recipient: bill.delivery_recipient ?? "",
  phone: bill.delivery_phone ?? "",
  address: bill.delivery_address ?? "",
  fee: bill.delivery_fee_minor ? `${bill.delivery_fee_minor}` : ""
});

// apps/cashier/order/orderType.ts
var FULFILLMENT = {
  dinein: "dine_in",
  takeaway: "takeaway",
  delivery: "delivery",
  retail: "in_store",
  wholesale: "in_store"
};
var fulfillmentForOrderType = (type) => FULFILLMENT[type];
function phoneOrderTypeForFulfillment(fulfillment) {
  if (fulfillment === "takeaway" || fulfillment === "delivery") return fulfillment;
  return fulfillment === "in_store" ? "retail" : "dinein";
}
var isSalesPlatform = (type) => type === "gofood" || type === "grabfood" || type === "shopeefood";
var pricingOrderType = (type, platform) => type === "takeaway" && platform ? platform : type;
function priceListFor(vertical, type) {
  if (vertical !== "retail") return void 0;
  return type === "wholesale" ? "wholesale" : "retail";
}

// packages/domain/src/money/orderCharges.ts
function chargesForOrderType(settings, orderType, platform) {
  if (platform) {
    return {
      pb1: !settings.pb1OffPlatforms?.includes(platform),
      service: settings.serviceOnPlatforms?.includes(platform) ?? false
    };
  }
  return {
    pb1: orderType === "" || !settings.pb1OffOrderTypes?.includes(orderType),
    service: orderType === "" || !settings.serviceOffOrderTypes?.includes(orderType)
  };
}

// packages/domain/src/bill/outletCharges.ts
function percentOf(text) {
  const percent = Number.parseFloat(text ?? "");
  return Number.isFinite(percent) && percent > 0 ? percent : 0;
}
var percentBp = (text) => Math.round(percentOf(text) * 100);
var ppnOnServiceChargeFor = (outlet) => outlet?.ppn_on_service_charge ?? outlet?.vertical === "service";
var chargesAt = (outlet, { fulfillment, platform }) => chargesForOrderType(
  {
    pb1OffOrderTypes: outlet.pb1_off_order_types,
    serviceOffOrderTypes: outlet.service_off_order_types,
    pb1OffPlatforms: outlet.pb1_off_platforms,
    serviceOnPlatforms: outlet.service_on_platforms
  },
  fulfillment,
  platform
);
function outletForOrder(outlet, order, { pajakHiburan = false } = {}) {
  const { pb1, service } = chargesAt(outlet, order);
  const keepsPb1 = pb1 || pajakHiburan;
  const isRounded = !order.platform || !outlet.rounding_strategy;
  if (keepsPb1 && service && isRounded) return outlet;
  return {
    ...outlet,
    // The platform pays to the rupiah.
    ...!isRounded && { rounding_strategy: "none" },
    ...!keepsPb1 && { pb1_rate: "0" },
    ...!service && { default_service_charge_pct: "0" }
  };
}

// apps/cashier/order/outletCharges.ts
var servedAs = (type) => ({
  fulfillment: fulfillmentForOrderType(type) ?? type,
  platform: isSalesPlatform(type) ? type : null
});
var outletForOrderType = (outlet, type, options) => outlet && outletForOrder(outlet, servedAs(type), options);
var pb1ChargedFor = (outlet, type) => outlet?.pb1_off_order_types ? chargesAt(outlet, servedAs(type)).pb1 : void 0;
var taxRatesChargedFor = (outlet) => outlet && {
  ppn_bp: percentBp(outlet.ppn_rate),
  pb1_bp: percentBp(outlet.pb1_rate),
  ppn_bm_bp: percentBp(outlet.ppn_bm_rate)
};

// apps/cashier/order/salesPlatform.ts
var PREFIX = { gofood: "F-", grabfood: "GF-", shopeefood: "SF-" };
var NO_PLATFORM_ORDER = { digits: "", appTotal: null };
var platformRef = (platform, { digits }) => digits.trim() && PREFIX[platform] + digits.trim();
function platformRefDigits(platform, stored4 = "") {
  const ref = stored4.trim();
  const prefix = PREFIX[platform];
  return ref.startsWith(prefix) ? ref.slice(prefix.length) : ref.replace(/^[A-Z]+-/, "");
}
function platformPayloadFields(platform, order) {
  if (!platform) return {};
  const ref = platformRef(platform, order);
  return {
    sales_platform: platform,
    ...ref && { platform_order_ref: ref },
    ...order.appTotal !== null && { platform_app_total_minor: order.appTotal }
  };
}

// apps/cashier/submit/billFigures.ts
function billFigures(totals) {
  const { subtotal, discount, taxTotal, taxByCode, serviceCharge, tip, extra, total, totalRounded } = totals;
  return {
    subtotal,
    tax_total: taxTotal,
    taxes_by_code: Object.fromEntries(taxByCode),
    discount_total: discount,
    service_charge_total: serviceCharge,
    tip_amount: tip,
    ...extra > 0 && { delivery_fee_minor: extra },
    rounding_adjustment: totalRounded - total,
    grand_total: totalRounded
  };
}

// apps/cashier/catalog/useCatalog.ts
var import_react5 = __toESM(require_react());

// apps/cashier/platform/createStore.ts
var import_react = __toESM(require_react());
var beginAnew = {
  person: /* @__PURE__ */ new Set(),
  shop: /* @__PURE__ */ new Set()
};
function createStore(initial, life = "shop") {
  let value = initial;
  const listeners = /* @__PURE__ */ new Set();
  function change3(next) {
    if (Object.is(next, value)) return;
    value = next;
    for (const listener of [...listeners]) {
      try {
        listener();
      } catch (error) {
        console.warn("store: a listener failed", error);
      }
    }
  }
  if (life !== "device") beginAnew[life].add(() => change3(initial));
  return {
    get: () => value,
    set: (next) => change3(typeof next === "function" ? next(value) : next),
    subscribe(listener) {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    }
  };
}
function useStore(store2, select) {
  const read3 = () => select ? select(store2.get()) : store2.get();
  return (0, import_react.useSyncExternalStore)(store2.subscribe, read3, read3);
}

// packages/domain/src/outlet/moduleState.ts
function moduleState(outlet, key) {
  if (!outlet?.modules) return "unknown";
  return outlet.modules.includes(key) ? "on" : "off";
}

// apps/cashier/api/async.ts
var import_react2 = __toESM(require_react());

// apps/cashier/platform/storage/indexedDb.web.ts
function result(request) {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}
function finished(transaction) {
  const done = new Promise((resolve, reject) => {
    transaction.oncomplete = () => resolve();
    transaction.onabort = () => reject(transaction.error ?? new Error("the transaction was aborted"));
  });
  done.catch(() => {
  });
  return done;
}
var ANSWER_LIMIT_MS = 8e3;
async function within(work) {
  let timer;
  const tooLate = new Promise((_, reject) => {
    timer = setTimeout(() => reject(new Error("the database does not answer")), ANSWER_LIMIT_MS);
  });
  try {
    return await Promise.race([work, tooLate]);
  } finally {
    clearTimeout(timer);
  }
}
function connectTo(factory, name, stores2) {
  let opening = null;
  async function open() {
    const request = factory().open(name, 1);
    request.onupgradeneeded = () => {
      for (const store2 of stores2) request.result.createObjectStore(store2);
    };
    return within(result(request));
  }
  function drop() {
    opening?.then((database3) => database3.close()).catch(() => {
    });
    opening = null;
  }
  return {
    drop,
    /** Use the transaction before waiting for anything else, or it ends. */
    async begin(mode) {
      for (let tries = 1; ; tries++) {
        opening ??= open();
        try {
          return (await opening).transaction(stores2, mode, { durability: "strict" });
        } catch (error) {
          drop();
          if (tries === 2) throw error;
        }
      }
    }
  };
}

// apps/cashier/platform/storage/files.web.ts
var database = connectTo(() => indexedDB, "meradin-files", ["files"]);
var stored = async (mode) => (await database.begin(mode)).objectStore("files");
async function change(edit) {
  const store2 = await stored("readwrite");
  edit(store2);
  await finished(store2.transaction);
}
var read = async (path) => result((await stored("readonly")).get(path));
var inside = (folder) => IDBKeyRange.bound(folder, `${folder}\uFFFF`);
var files = {
  documentDirectory: globalThis.indexedDB ? "files/" : null,
  async readText(path) {
    const content = await read(path);
    return content instanceof Blob ? content.text() : content ?? null;
  },
  writeText: (path, text) => change((store2) => store2.put(text, path)),
  exists: async (path) => await read(path) !== void 0,
  remove: (path) => change((store2) => store2.delete(path)),
  async list(folder) {
    const paths = await result((await stored("readonly")).getAllKeys(inside(folder)));
    return paths.map((path) => String(path).slice(folder.length)).filter((name) => !name.includes("/"));
  },
  async keepCopy(from, path) {
    const content = await read(from) ?? await (await fetch(from)).blob();
    await change((store2) => store2.put(content, path));
  },
  /** Good until the page ends; whoever shows many gives them back with `URL.revokeObjectURL`. */
  displayUri: async (path) => URL.createObjectURL(await files.toUpload(path)),
  async toUpload(path) {
    const content = await read(path);
    if (content === void 0) throw new Error(`files: there is no ${path}`);
    return new Blob([content], content instanceof Blob ? { type: content.type } : void 0);
  }
};

// apps/cashier/api/cache/cacheEpoch.ts
var epoch = 0;
var cacheEpoch = () => epoch;
var isCurrentCacheEpoch = (taken3) => taken3 === epoch;
var lastWork = /* @__PURE__ */ new Map();
function inTurn(path, work) {
  const mine = (lastWork.get(path) ?? Promise.resolve()).then(work);
  const settled2 = mine.catch(() => {
  });
  lastWork.set(path, settled2);
  void settled2.then(() => {
    if (lastWork.get(path) === settled2) lastWork.delete(path);
  });
  return mine;
}
var writtenIn = /* @__PURE__ */ new Map();
function persistCacheFile(path, text, taken3 = epoch) {
  return inTurn(path, async () => {
    if (!isCurrentCacheEpoch(taken3)) return false;
    await files.writeText(path, text);
    writtenIn.set(path, taken3);
    if (isCurrentCacheEpoch(taken3)) return true;
    await files.remove(path);
    return false;
  });
}
var removeCacheFile = (path) => inTurn(path, () => files.remove(path));

// apps/cashier/api/cache/cacheWipe.ts
var holders = /* @__PURE__ */ new Set();
function onCacheWipe(forget) {
  holders.add(forget);
}

// packages/domain/src/catalog/localizedName.ts
var isFilled = (text) => Boolean(text?.trim());
function pickLocalized(texts, locale, fallback) {
  if (!texts) return fallback;
  const wanted = texts[locale];
  if (isFilled(wanted)) return wanted;
  return [texts["id-ID"], texts["en-US"], ...Object.values(texts)].find(isFilled) ?? fallback;
}
var pickName = (item, locale) => pickLocalized(item.name_localized, locale, "");

// apps/cashier/platform/createChannel.ts
function createChannel(name) {
  const listeners = /* @__PURE__ */ new Set();
  return {
    emit(value) {
      for (const listener of [...listeners]) {
        try {
          listener(value);
        } catch (error) {
          console.warn(`${name}: a listener failed`, error);
        }
      }
    },
    subscribe(listener) {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    }
  };
}

// apps/cashier/platform/storage/journal.web.ts
var PREFIX2 = "meradin-fast.unsaved.";
function writeJournal(storage, { fence, batch }, changes5) {
  try {
    storage.setItem(PREFIX2 + fence, JSON.stringify([batch, changes5]));
    return true;
  } catch {
    return false;
  }
}
function readJournal(storage, saved) {
  try {
    const text = storage.getItem(PREFIX2 + saved.fence);
    const [batch, changes5] = JSON.parse(text ?? "[0,[]]");
    return batch > saved.batch ? changes5 : [];
  } catch (error) {
    console.warn("storage: the last moments before the stop are unreadable", error);
    return [];
  }
}
var clearJournal = (storage, fence) => storage.removeItem(PREFIX2 + fence);
function clearOldJournals(storage, present) {
  for (const key of Object.keys(storage)) {
    if (key.startsWith(PREFIX2) && key !== PREFIX2 + present) storage.removeItem(key);
  }
}

// apps/cashier/platform/storage/keyValueStore.ts
var LATE_KEY = "meradin.cashier.catalog.v1";

// apps/cashier/platform/storage/writingRight.web.ts
var LOCK = "meradin-fast";
var OWN_FORMER_LOCK_MS = 1e3;
var HANDOVER_MS = 4e3;
function createWritingRight({ locks, channel }, saveAndStop) {
  let holds = false;
  let release = () => {
  };
  channel.onmessage = async () => {
    await saveAndStop();
    release();
  };
  function request(waitMs) {
    return new Promise((settle) => {
      const limit = new AbortController();
      const endWait = waitMs ? afterAwake(waitMs, () => limit.abort()) : () => {
      };
      const options = waitMs ? { signal: limit.signal } : { steal: true };
      const hold = () => {
        endWait();
        holds = true;
        settle(true);
        return new Promise((resolve) => {
          release = resolve;
        });
      };
      locks.request(LOCK, options, hold).catch(() => {
        if (holds) void saveAndStop();
        else settle(false);
      });
    });
  }
  return {
    /** Whether this tab may write; false while another one is open. */
    async take() {
      if (holds) return true;
      if (locks) return request(OWN_FORMER_LOCK_MS);
      channel.postMessage("leave");
      return true;
    },
    async takeOver() {
      channel.postMessage("leave");
      if (!locks) return;
      if (!await request(HANDOVER_MS)) await request();
    }
  };
}
function afterAwake(ms, job) {
  const STEP_MS = 100;
  let timer;
  const wait = (rest) => {
    timer = setTimeout(() => rest > STEP_MS ? wait(rest - STEP_MS) : job(), STEP_MS);
  };
  wait(ms);
  return () => clearTimeout(timer);
}

// apps/cashier/platform/storage/browserStore.web.ts
var NAME = "meradin-fast";
var RETRY_MS = 5e3;
var LONG_TEXT = 5e4;
function createBrowserStore(browser) {
  const values = /* @__PURE__ */ new Map();
  const unsaved = /* @__PURE__ */ new Map();
  const unsavedCommits = /* @__PURE__ */ new Set();
  const trouble = createChannel("storage");
  let state = "closed";
  let stamp = { fence: 0, batch: 0 };
  let journalHolds = false;
  let hydrating = null;
  let bringing = null;
  let isLateHere = false;
  let saving = null;
  let retry;
  const database3 = connectTo(() => browser.indexedDB, NAME, ["records", "stamp"]);
  const right = createWritingRight(browser, async () => {
    if (state === "open") await save();
    stop();
  });
  browser.page.addEventListener("pagehide", () => {
    if (unsaved.size > 0) journal();
  });
  const tell = (reason, present) => trouble.emit({ reason, present });
  function stop() {
    if (state !== "open") return;
    state = "outdated";
    unsaved.clear();
    unsavedCommits.clear();
    tell("outdated", true);
  }
  async function load() {
    const mayWrite = await right.take();
    const transaction = await database3.begin(mayWrite ? "readwrite" : "readonly");
    const done = finished(transaction);
    const records2 = transaction.objectStore("records");
    const stamps = transaction.objectStore("stamp");
    const last3 = await within(result(stamps.get(NAME))) ?? stamp;
    if (mayWrite) {
      for (const change4 of readJournal(browser.localStorage, last3)) put(records2, change4);
      stamp = { fence: last3.fence + 1, batch: 0 };
      stamps.put(stamp, NAME);
    }
    const others = [IDBKeyRange.upperBound(LATE_KEY, true), IDBKeyRange.lowerBound(LATE_KEY, true)];
    const [keys, texts] = await Promise.all([
      Promise.all(others.map((range) => result(records2.getAllKeys(range)))),
      Promise.all(others.map((range) => result(records2.getAll(range))))
    ]);
    await done;
    return { mayWrite, keys: keys.flat(), texts: texts.flat() };
  }
  function bringLate() {
    bringing ??= readLate().catch((error) => {
      console.warn("storage: the longest text was not read", error);
      database3.drop();
      bringing = null;
    });
    return bringing;
  }
  async function readLate() {
    await hydrate();
    if (isLateHere || state === "closed") return;
    const read3 = async () => result((await database3.begin("readonly")).objectStore("records").get(LATE_KEY));
    const text = await read3().catch(() => {
      database3.drop();
      return read3();
    });
    if (!isLateHere && text !== void 0) values.set(LATE_KEY, text);
    isLateHere = true;
  }
  function hydrate() {
    hydrating ??= open();
    return hydrating;
  }
  async function open() {
    try {
      const { mayWrite, keys, texts } = await load();
      keys.forEach((key, index) => {
        values.set(String(key), texts[index]);
      });
      state = mayWrite ? "open" : "outdated";
      if (mayWrite) clearOldJournals(browser.localStorage, stamp.fence);
      tell("indexeddb", false);
      tell("outdated", !mayWrite);
    } catch (error) {
      console.warn("storage: the store did not open", error);
      hydrating = null;
      database3.drop();
      tell("indexeddb", true);
    }
  }
  function change3(changes5) {
    if (state === "closed") return;
    for (const [key, value] of changes5) {
      isLateHere ||= key === LATE_KEY;
      if (value === null) values.delete(key);
      else values.set(key, value);
      if (state === "open") unsaved.set(key, value);
    }
    if (state === "open") void save();
  }
  function journal() {
    const changes5 = [...unsaved].filter(
      ([key, value]) => unsavedCommits.has(key) || (value?.length ?? 0) < LONG_TEXT
    );
    journalHolds = writeJournal(browser.localStorage, { ...stamp, batch: stamp.batch + 1 }, changes5);
  }
  function save() {
    saving ??= saveAll();
    return saving;
  }
  async function saveAll() {
    await null;
    let failures = 0;
    while (state === "open" && unsaved.size > 0) {
      const batch = new Map(unsaved);
      stamp = { ...stamp, batch: stamp.batch + 1 };
      try {
        await writeBatch(batch);
        failures = 0;
      } catch (error) {
        database3.drop();
        failures += 1;
        if (failures === 1) continue;
        console.warn("storage: saving failed", error);
        break;
      }
      for (const [key, value] of batch) {
        if (unsaved.get(key) !== value) continue;
        unsaved.delete(key);
        unsavedCommits.delete(key);
      }
    }
    saving = null;
    clearTimeout(retry);
    if (state !== "open") return false;
    if (failures > 0) retry = setTimeout(save, RETRY_MS);
    else clearJournal(browser.localStorage, stamp.fence);
    tell("indexeddb", failures > 0);
    return failures === 0;
  }
  async function writeBatch(batch) {
    const transaction = await database3.begin("readwrite");
    const done = finished(transaction);
    const stamps = transaction.objectStore("stamp");
    const records2 = transaction.objectStore("records");
    const last3 = result(stamps.get(NAME));
    stamps.put(stamp, NAME);
    for (const change4 of batch) put(records2, change4);
    const found = await within(last3).catch((error) => {
      transaction.abort();
      throw error;
    });
    if (found && found.fence !== stamp.fence) {
      transaction.abort();
      stop();
      return;
    }
    if (!found) for (const change4 of values) put(records2, change4);
    await done;
  }
  return {
    getString: (key) => values.get(key) ?? null,
    setString: (key, value) => change3([[key, value]]),
    remove: (key) => change3([[key, null]]),
    readRange(prefix) {
      if (state === "closed") throw new Error("storage: the store is not open");
      return [...values].filter(([key]) => key.startsWith(prefix));
    },
    commit(changes5) {
      if (state !== "open") throw new Error(`storage: the store is ${state}`);
      for (const [key] of changes5) unsavedCommits.add(key);
      change3(changes5);
      journal();
    },
    commitsSaved: async () => await save() || state === "open" && journalHolds,
    hydrate,
    bringLate,
    flush: save,
    async retrySave() {
      if (state !== "closed") return save();
      await hydrate();
      if (state !== "closed") browser.reload();
      return state !== "closed";
    },
    hasUnconfirmedCommits: () => unsavedCommits.size > 0,
    async takeOver() {
      await right.takeOver();
      browser.reload();
    },
    subscribeTrouble: trouble.subscribe
  };
}
function put(records2, [key, value]) {
  if (value === null) records2.delete(key);
  else records2.put(value, key);
}

// apps/cashier/platform/storage/fastStore.web.ts
void navigator.storage?.persist?.().catch(() => {
});
var fastStore = createBrowserStore({
  // Only touching these fails where people have forbidden sites to store anything.
  get indexedDB() {
    return indexedDB;
  },
  get localStorage() {
    return localStorage;
  },
  locks: navigator.locks,
  channel: new BroadcastChannel("meradin-fast"),
  page: window,
  reload: () => location.reload()
});

// apps/cashier/api/storage/activeTenant.ts
var activeTenant = createStore(null, "device");
var lastActiveTenant = null;
var getActiveTenant = activeTenant.get;
var subscribeActiveTenant = activeTenant.subscribe;
var getLastActiveTenant = () => lastActiveTenant;

// apps/cashier/api/storage/keys.ts
var OUTBOX_SEAL_KEY = "meradin.cashier.outbox.sealKey.v1";
var OUTBOX_KEY = "meradin.cashier.outbox.v2";
var OUTBOX_LEGACY_KEY = "meradin.cashier.outbox.v1";
var OUTBOX_RECOVERY_PREFIX = "meradin.cashier.outbox.recovery.v1.";
var QUARANTINE_KEY = "meradin.cashier.outbox.quarantine.v1";
var SERVER_CLOCK_KEY = "meradin.cashier.serverClock.v1";
var CATALOG_KEY = LATE_KEY;
var WRITE_RECORDS_KEY = "meradin.cashier.writeRecords.v1";
var OPEN_MEMBER_WRITES_KEY = "meradin.cashier.openMemberWrites.v1";
var PENDING_BOOKINGS_KEY = "meradin.rental.pendingBookings.v1";

// apps/cashier/api/storage/listStore.ts
function createListStore(store2, key, onEdge) {
  const prefix = `${key}/`;
  let loaded = null;
  let joined = null;
  function texts() {
    loaded ??= new Map(
      store2.readRange(prefix).map(([name, text]) => [Number(name.slice(prefix.length)), text]).sort(([a], [b]) => a - b)
    );
    return loaded;
  }
  function write(changes5) {
    if (changes5.length === 0) return;
    const present = texts();
    const wasEmpty = present.size === 0;
    store2.commit(changes5.map(([slot, text]) => [prefix + slot, text]));
    for (const [slot, text] of changes5) {
      if (text === null) present.delete(slot);
      else present.set(slot, text);
    }
    joined = null;
    if (wasEmpty !== (present.size === 0)) onEdge();
  }
  function freeSlots(count2) {
    const last3 = [...texts().keys()].at(-1) ?? 0;
    return Array.from({ length: count2 }, (_, index) => last3 + 1 + index);
  }
  return {
    items: () => Array.from(texts(), ([slot, text]) => ({ slot, text })),
    append(...added) {
      const slots3 = freeSlots(added.length);
      write(slots3.map((slot, index) => [slot, added[index]]));
      return slots3;
    },
    edit(changes5) {
      const present = texts();
      write([...changes5].filter(([slot]) => present.has(slot)));
    },
    getText() {
      try {
        if (texts().size === 0) return null;
      } catch {
        return null;
      }
      joined ??= `[${[...texts().values()].join(",")}]`;
      return joined;
    },
    setText(text) {
      const added = text === null ? [] : elementsOf(text);
      const slots3 = freeSlots(added.length);
      write([
        ...Array.from(texts().keys(), (slot) => [slot, null]),
        ...slots3.map((slot, index) => [slot, added[index]])
      ]);
    }
  };
}
function elementsOf(text) {
  try {
    const value = JSON.parse(text);
    if (Array.isArray(value)) return value.map((element) => JSON.stringify(element));
  } catch {
  }
  return [text];
}

// apps/cashier/api/storage/ownerSync.ts
var UNIT_KEYS = [OUTBOX_KEY, QUARANTINE_KEY];
var syncOwner = () => {
};
function followOwner(inner2, currentTenant2, key) {
  try {
    const change3 = { key, value: inner2.getString(key) };
    syncOwner(inner2.getString, inner2.setString, inner2.remove, currentTenant2, change3);
  } catch (error) {
    console.warn("storage: the owner tag did not follow", error);
  }
}
function withOwnerSync(inner2, currentTenant2) {
  const follow = (key) => {
    if (UNIT_KEYS.includes(key)) followOwner(inner2, currentTenant2(), key);
  };
  return {
    getString: inner2.getString,
    setString(key, value) {
      inner2.setString(key, value);
      follow(key);
    },
    remove(key) {
      inner2.remove(key);
      follow(key);
    }
  };
}

// apps/cashier/api/storage/storageHealth.ts
var reasons = /* @__PURE__ */ new Set();
var healthNews = createChannel("storage health");
var saveBlockedNews = createChannel("storage health");
var saveBlockedTold = false;
var isSaveBlocked = () => reasons.has("indexeddb") || reasons.has("localstorage");
var subscribeStorageHealth = healthNews.subscribe;
var subscribeSaveBlocked = saveBlockedNews.subscribe;
function raiseDegraded(reason) {
  const wasHealthy = reasons.size === 0;
  reasons.add(reason);
  if (wasHealthy) healthNews.emit(true);
  tellSaveBlocked();
}
function clearDegraded(reason) {
  if (!reasons.delete(reason)) return;
  if (reasons.size === 0) healthNews.emit(false);
  tellSaveBlocked();
}
function tellSaveBlocked() {
  if (isSaveBlocked() === saveBlockedTold) return;
  saveBlockedTold = !saveBlockedTold;
  saveBlockedNews.emit(saveBlockedTold);
}

// apps/cashier/api/storage/fastStorage.ts
var lists = /* @__PURE__ */ new Map();
var queueList = storedList(OUTBOX_KEY);
var quarantineList = storedList(QUARANTINE_KEY);
var inner = {
  getString: (key) => (lists.get(key) ?? plain(key)).getText(),
  setString: (key, value) => (lists.get(key) ?? plain(key)).setText(value),
  remove: (key) => (lists.get(key) ?? plain(key)).setText(null)
};
var currentTenant = () => getActiveTenant() ?? getLastActiveTenant();
var backend = withOwnerSync(inner, currentTenant);
function storedList(key) {
  const list2 = createListStore(fastStore, key, () => followOwner(inner, currentTenant(), key));
  lists.set(key, list2);
  return list2;
}
function plain(key) {
  return {
    getText: () => fastStore.getString(key),
    setText: (value) => value === null ? fastStore.remove(key) : fastStore.setString(key, value)
  };
}
fastStore.subscribeTrouble(
  ({ reason, present }) => present ? raiseDegraded(reason) : clearDegraded(reason)
);
var getStringSync = backend.getString;
var setStringSync = backend.setString;
var deleteSync = backend.remove;
async function getItemAsync(key) {
  await fastStore.hydrate();
  return getStringSync(key);
}
async function setItemAsync(key, value) {
  await fastStore.hydrate();
  setStringSync(key, value);
}
async function deleteItemAsync(key) {
  await fastStore.hydrate();
  deleteSync(key);
}
var hydrateFastStorage = fastStore.hydrate;
var bringStoredCatalog = fastStore.bringLate;
var flush = fastStore.flush;
var retrySave = fastStore.retrySave;
var listsSaved = fastStore.commitsSaved;
var hasUnconfirmedQueue = fastStore.hasUnconfirmedCommits;
var takeOverStorage = fastStore.takeOver;

// apps/cashier/api/http/serverAddress.ts
var import_react_native = __toESM(require_react_native());

// apps/cashier/api/online/onlineStatus.ts
var status = createStore("online", "device");
var connectivity = createStore("connected", "device");
var currentStatus = status.get;
var currentConnectivity = connectivity.get;
var lastSuccess = Number.NEGATIVE_INFINITY;
var returned = Number.NEGATIVE_INFINITY;
var onlineSince = Date.now();
var networkBack = createChannel("network back");
var subscribeNetworkBack = networkBack.subscribe;

// apps/cashier/api/http/errors.ts
var NOT_FROM_API_TAG = "[not_from_api]";
var RECOVERABLE_403_CODES = [
  "business_suspended",
  "user_archived",
  "device_revoked"
];
var DECIDED_CODES = [
  "promo_changed",
  "debt_ceiling_exceeded",
  "titipan_unavailable"
];
var wasNotSent = (error) => fieldsOf(error).notSent === true;
var isNotFromApi = (error) => fieldsOf(error).notFromApi === true || errorMessage(error).includes(NOT_FROM_API_TAG);
var isApiErrorLike = (error) => typeof error === "object" && error !== null;
var fieldsOf = (error) => isApiErrorLike(error) ? error : {};
function errorMessage(error) {
  const { message } = fieldsOf(error);
  return typeof message === "string" ? message : String(error);
}
function apiErrorCode(error) {
  const code = fieldsOf(error).body?.error;
  return typeof code === "string" && code ? code : null;
}
function errorStatus(error) {
  const { status: status2 } = fieldsOf(error);
  if (typeof status2 === "number") return status2;
  const text = errorMessage(error);
  if (text.startsWith("api ")) return Number(/^api \S+: (\d{3})(?= |$)/.exec(text)?.[1]) || null;
  const named = text.match(/\b4\d\d\b/g) ?? [];
  return Number(named.find((word) => word === "409") ?? named[0]) || null;
}
function is403Permanent(code, message) {
  if (code) return !RECOVERABLE_403_CODES.includes(code);
  if (RECOVERABLE_403_CODES.some((recoverable) => message.includes(recoverable))) return false;
  return /\[[a-z0-9_]+\]$/.test(message);
}
function isTransient(error) {
  const code = apiErrorCode(error);
  if (DECIDED_CODES.includes(code)) return false;
  if (isNotFromApi(error)) return true;
  const status2 = errorStatus(error);
  if (status2 === null || status2 < 400 || status2 > 499) return true;
  if (status2 === 403) return !is403Permanent(code, errorMessage(error));
  return [401, 408, 409, 429].includes(status2);
}

// apps/cashier/api/http/sessionEvents.ts
var sessionExpired = createChannel("session expired");
var staffSessionExpired = createChannel("staff session expired");
var staffRemoved = createChannel("staff removed");
var deviceRevoked = createChannel("device revoked");
var businessSuspended = createChannel("business suspended");
var notUnderstood = createChannel("request not understood");
var emitSessionExpired = sessionExpired.emit;
var onSessionExpired = sessionExpired.subscribe;
var emitStaffSessionExpired = staffSessionExpired.emit;
var onStaffSessionExpired = staffSessionExpired.subscribe;
var emitStaffRemoved = staffRemoved.emit;
var onStaffRemoved = staffRemoved.subscribe;
var emitDeviceRevoked = deviceRevoked.emit;
var onDeviceRevoked = deviceRevoked.subscribe;
var emitBusinessSuspended = businessSuspended.emit;
var onBusinessSuspended = businessSuspended.subscribe;
var emitNotUnderstood = notUnderstood.emit;
var onNotUnderstood = notUnderstood.subscribe;

// apps/cashier/api/http/serverClock.ts
var latest = null;
var kept = null;
function clockNow() {
  const sample = latest ?? keptSample();
  return sample ? Math.max(sample.serverDateMs, setRight(Date.now(), sample)) : Date.now();
}
var setRight = (deviceMs, { serverDateMs, localReceivedMs }) => deviceMs + serverDateMs - localReceivedMs;
var dateNow = () => new Date(clockNow());
var minutesAhead = createStore(0, "device");
function keptSample() {
  if (kept) return kept;
  try {
    const stored4 = JSON.parse(getStringSync(SERVER_CLOCK_KEY) ?? "null");
    if (Number.isFinite(stored4?.serverDateMs) && Number.isFinite(stored4?.localReceivedMs)) kept = stored4;
  } catch {
  }
  return kept;
}

// apps/cashier/api/http/readSharing.ts
var shared = /* @__PURE__ */ new Set();
function createSharing() {
  const pending = /* @__PURE__ */ new Map();
  shared.add(pending);
  return async (key, path, ask) => {
    let read3 = pending.get(key);
    if (!read3) {
      const started = {
        path,
        waiting: 0,
        answer: ask().finally(() => {
          if (pending.get(key) === started) pending.delete(key);
        })
      };
      pending.set(key, started);
      read3 = started;
    }
    read3.waiting++;
    const answer = await read3.answer;
    read3.waiting--;
    return { answer, isLast: read3.waiting === 0 };
  };
}

// apps/cashier/api/http/client.ts
var shareBody = createSharing();
var shareAnswer = createSharing();

// packages/domain/src/schedule/outletOffset.ts
var DEFAULT_OUTLET_OFFSET_MIN = 420;
var ZONE_OFFSETS = /* @__PURE__ */ new Map([
  ["Asia/Jakarta", 420],
  ["Asia/Pontianak", 420],
  ["Asia/Makassar", 480],
  ["Asia/Ujung_Pandang", 480],
  ["Asia/Jayapura", 540]
]);
function outletOffsetMin(zone) {
  return ZONE_OFFSETS.get(zone?.trim() ?? "") ?? DEFAULT_OUTLET_OFFSET_MIN;
}
function utcOffsetOf(outlet) {
  const offset = outlet?.utc_offset_min;
  return Number.isFinite(offset) ? Number(offset) : outletOffsetMin(outlet?.timezone);
}

// apps/cashier/platform/createTurns.ts
function createTurns() {
  let last3 = Promise.resolve();
  return (work) => {
    const mine = last3.then(work);
    last3 = mine.catch(() => void 0);
    return mine;
  };
}

// apps/cashier/platform/storage/secureStore.web.ts
var SEAL_KEY = "seal key";
var canSeal = Boolean(globalThis.crypto?.subtle);
var inTurn2 = createTurns();
var database2 = connectTo(() => indexedDB, "meradin-secure", ["records"]);
var sealKey = null;
var records = async (mode) => (await database2.begin(mode)).objectStore("records");
var read2 = async (key) => result((await records("readonly")).get(key));
async function change2(edit) {
  const store2 = await records("readwrite");
  edit(store2);
  await finished(store2.transaction);
}
async function loadSealKey() {
  const made = await crypto.subtle.generateKey({ name: "AES-GCM", length: 256 }, false, [
    "encrypt",
    "decrypt"
  ]);
  const store2 = await records("readwrite");
  const present = await result(store2.get(SEAL_KEY));
  if (present) return present;
  store2.put(made, SEAL_KEY);
  await finished(store2.transaction);
  return made;
}
function heldSealKey() {
  sealKey ??= loadSealKey().catch((error) => {
    sealKey = null;
    throw error;
  });
  return sealKey;
}
var secureStore = {
  /** False: what is stored here can be read by whoever has the device. Keep PINs and approvals out of it. */
  sealed: canSeal,
  async get(key) {
    const stored4 = await read2(key);
    if (stored4 === void 0 || typeof stored4 === "string") return stored4 ?? null;
    const { iv, data } = stored4;
    const opened = await crypto.subtle.decrypt({ name: "AES-GCM", iv }, await heldSealKey(), data);
    return new TextDecoder().decode(opened);
  },
  set: (key, value) => inTurn2(async () => {
    const stored4 = canSeal ? await seal(value) : value;
    await change2((store2) => store2.put(stored4, key));
  }),
  delete: (key) => inTurn2(() => change2((store2) => store2.delete(key)))
};
async function seal(value) {
  const iv = crypto.getRandomValues(new Uint8Array(12));
  const text = new TextEncoder().encode(value);
  return { iv, data: await crypto.subtle.encrypt({ name: "AES-GCM", iv }, await heldSealKey(), text) };
}

// apps/cashier/platform/randomValues.web.ts
var getRandomValues = (array) => crypto.getRandomValues(array);

// apps/cashier/platform/random.ts
function secureRandomBytes(count2) {
  return getRandomValues(new Uint8Array(count2));
}
function secureUuidV4() {
  const bytes = secureRandomBytes(16);
  bytes[6] = bytes[6] & 15 | 64;
  bytes[8] = bytes[8] & 63 | 128;
  const hex = Array.from(bytes, (byte) => byte.toString(16).padStart(2, "0")).join("");
  return hex.replace(/^(.{8})(.{4})(.{4})(.{4})/, "$1-$2-$3-$4-");
}

// apps/cashier/api/device/pairDeviceSelf.ts
var import_react_native3 = __toESM(require_react_native());

// apps/cashier/platform/isPhoneNow.ts
var import_react_native2 = __toESM(require_react_native());

// apps/cashier/api/device/saleSequence.ts
var inTurn3 = createTurns();

// apps/cashier/api/device/pairing.ts
var pairing = createStore(null, "device");
var getPairing = pairing.get;
var subscribePairing = pairing.subscribe;

// apps/cashier/api/stream/streamSignals.ts
var orderSignals = createChannel("order stream");
var onCatalogStreamSignal = (kind, listener) => orderSignals.subscribe(([, signal]) => (signal.kind === kind || signal.isBack) && listener());

// apps/cashier/api/catalog/items.ts
var cached = null;
var last = null;
var reading = null;
var invalidations = 0;
onCacheWipe(() => {
  invalidateItemsCache();
  last = null;
});
onCatalogStreamSignal("catalog_changed", invalidateItemsCache);
function invalidateItemsCache() {
  cached = null;
  reading = null;
  invalidations++;
}

// packages/domain/src/schedule/businessDay.ts
function outletClock(outlet) {
  const [, hours = 0, minutes = 0, seconds = 0] = /^(\d\d?):(\d\d)(?::(\d\d))?/.exec(outlet?.day_end_cutoff_time ?? "") ?? [];
  return {
    cutoffSeconds: Number(hours) * 3600 + Number(minutes) * 60 + Number(seconds),
    utcOffsetMin: utcOffsetOf(outlet)
  };
}

// apps/cashier/api/cache/createQuestions.ts
function createQuestions() {
  const open = /* @__PURE__ */ new Set();
  return {
    async ask(about, read3) {
      const question = { about, changes: [] };
      open.add(question);
      try {
        let answer = await read3();
        for (const change3 of question.changes) {
          const changed = change3(answer);
          if (changed !== void 0) answer = changed;
        }
        return answer;
      } finally {
        open.delete(question);
      }
    },
    /** `undefined` leaves an answer as it is. */
    change(about, change3) {
      for (const question of open) if (question.about === about) question.changes.push(change3);
    }
  };
}

// apps/cashier/api/cache/fileCache.ts
var CONFIRM_MS = 36e5;
function createScopedFileCache(options) {
  return createCache(options);
}
function createFileCache(options) {
  const cache25 = createCache(options);
  return {
    peek: () => cache25.peek(""),
    savedAt: () => cache25.savedAt(""),
    load: () => cache25.load(""),
    save: (payload) => cache25.save("", payload),
    edit: (change3) => cache25.edit("", change3),
    refresh: (read3) => cache25.refresh("", read3),
    clear: cache25.clear,
    subscribe: (listener) => cache25.subscribe(listener)
  };
}
function createCache(options) {
  const { name, field, scopeKey, maxAgeMs = Number.POSITIVE_INFINITY, fileEveryMs = 0 } = options;
  const isPayload = options.isPayload ?? ((value) => Array.isArray(value));
  const prefix = `meradin-${name}-v1`;
  const copies = /* @__PURE__ */ new Map();
  const written3 = /* @__PURE__ */ new Map();
  const waiting2 = /* @__PURE__ */ new Map();
  const news3 = createChannel(name);
  let count2 = 0;
  let cleared = 0;
  const learnt = /* @__PURE__ */ new Map();
  const newest = (scope) => Math.max(cleared, learnt.get(scope) ?? 0);
  const questions = createQuestions();
  const pathOf = (scope) => `${files.documentDirectory}${prefix}${scopeKey ? `-${scope}` : ""}.json`;
  function keep(scope, copy, number) {
    copies.set(scope, copy);
    learnt.set(scope, number);
    news3.emit(scope);
  }
  async function store2(scope, payload, number) {
    keep(scope, { payload, savedAt: Date.now() }, number);
    const since = Math.abs(Date.now() - (written3.get(scope) ?? 0));
    if (since >= fileEveryMs) return write(scope);
    if (waiting2.has(scope)) return;
    waiting2.set(
      scope,
      setTimeout(() => void write(scope), fileEveryMs - since)
    );
  }
  async function write(scope) {
    clearTimeout(waiting2.get(scope));
    waiting2.delete(scope);
    const copy = copies.get(scope);
    if (files.documentDirectory === null || !copy) return;
    const { payload, savedAt } = copy;
    written3.set(scope, Date.now());
    const envelope = { savedAt, ...scopeKey && { [scopeKey]: scope }, [field]: payload };
    await persistCacheFile(pathOf(scope), JSON.stringify(envelope)).catch(() => {
    });
  }
  function readEnvelope(scope, text) {
    const envelope = JSON.parse(text);
    if (typeof envelope !== "object" || envelope === null) return void 0;
    const payload = envelope[field];
    if (!isPayload(payload) || scopeKey && envelope[scopeKey] !== scope) return void 0;
    return { payload, savedAt: Number(envelope.savedAt) || 0 };
  }
  const cache25 = {
    peek(scope) {
      const copy = copies.get(scope);
      return copy && Date.now() - copy.savedAt <= maxAgeMs ? copy.payload : void 0;
    },
    savedAt: (scope) => copies.get(scope)?.savedAt,
    async load(scope) {
      if (copies.has(scope) || files.documentDirectory === null) return cache25.peek(scope);
      const before2 = newest(scope);
      const isUnknown = () => newest(scope) === before2 && !copies.has(scope);
      try {
        const text = await files.readText(pathOf(scope));
        const copy = text === null ? void 0 : readEnvelope(scope, text);
        if (copy && isUnknown()) keep(scope, copy, before2);
      } catch {
        if (isUnknown()) await removeCacheFile(pathOf(scope)).catch(() => {
        });
      }
      return cache25.peek(scope);
    },
    save: (scope, payload) => store2(scope, payload, ++count2),
    async edit(scope, change3) {
      if (!copies.has(scope)) await cache25.load(scope);
      questions.change(scope, change3);
      const payload = change3(cache25.peek(scope));
      if (payload !== void 0) void store2(scope, payload, newest(scope));
    },
    async refresh(scope, read3) {
      const asked = ++count2;
      const epoch2 = cacheEpoch();
      try {
        const payload = await questions.ask(scope, read3);
        if (asked <= newest(scope) || !isCurrentCacheEpoch(epoch2)) return;
        if (copies.get(scope)?.payload !== payload) return await store2(scope, payload, asked);
        copies.set(scope, { payload, savedAt: Date.now() });
        learnt.set(scope, asked);
        if (Date.now() - (written3.get(scope) ?? 0) >= CONFIRM_MS) await write(scope);
      } catch {
      }
    },
    async clear() {
      const seen = [...copies.keys()];
      cleared = ++count2;
      copies.clear();
      written3.clear();
      for (const scope of seen) news3.emit(scope);
      if (files.documentDirectory === null) return;
      const removed = (scopeKey ? seen : [""]).map((scope) => removeCacheFile(pathOf(scope)));
      if (options.clearsUnseen) {
        const names = await files.list(files.documentDirectory).catch(() => []);
        const kept3 = new Set([...copies.keys()].map(pathOf));
        const paths = names.filter((file) => file.startsWith(`${prefix}-`)).map((file) => files.documentDirectory + file);
        removed.push(...paths.filter((path) => !kept3.has(path)).map(removeCacheFile));
      }
      await Promise.allSettled(removed);
    },
    subscribe: news3.subscribe
  };
  onCacheWipe(cache25.clear);
  return cache25;
}

// apps/cashier/api/outlet/outletChanges.ts
var outletChanges = createStore({}, "device");

// apps/cashier/api/outlet/outlets.ts
var cache = createFileCache({ name: "outlets", field: "outlets" });
var peekCachedOutlets = cache.peek;
var loadCachedOutlets = cache.load;
var saveCachedOutlets = cache.save;
var clearOutletsCache = cache.clear;
var subscribeOutletsCache = cache.subscribe;

// apps/cashier/i18n/translate.ts
var import_react_native4 = __toESM(require_react_native());
init_dictionaries();

// apps/cashier/i18n/dictionary.first.id.ts
init_dictionaries();
var dictionary = gather(require.context("./texts", true, /\.first\.id\.ts$/));

// apps/cashier/i18n/translate.ts
var dictionaries = createStore(
  { ID: dictionary },
  "device"
);
var current = createStore(null, "device");
var copyOverlay = createStore(null, "device");
var currentLang = current.get;
var subscribeLang = current.subscribe;

// apps/cashier/platform/firstScreen.ts
var import_react3 = __toESM(require_react());
var shown = Promise.resolve();

// apps/cashier/api/outlet/useTillOutlet.ts
var import_react4 = __toESM(require_react());
function getTillOutlet() {
  const outletId = getPairing()?.outletId;
  return peekCachedOutlets()?.find(({ id }) => id === outletId);
}

// apps/cashier/catalog/firstTiles.ts
var FIRST_TILES_KEY = `${CATALOG_KEY}.firstTiles`;

// packages/domain/src/outlet/vertical.ts
var matchVertical = (vertical, table) => table[vertical];
var FAMILY = { fnb: "fnb", retail: "retail", service: "retail" };
var screenVertical = (vertical) => matchVertical(vertical ?? "fnb", FAMILY);
var isShopVertical = (vertical) => screenVertical(vertical) === "retail";

// packages/domain/src/text/sizeLabel.ts
var LETTER_SIZES = ["SS", "XS", "S", "M", "L", "XL", "XXL", "XXXL"];
function sizeRank(label) {
  const size = label.trim().toUpperCase();
  const numberedL = /^(?:(\d+)L|L(\d+))$/.exec(size);
  if (numberedL) return { band: 2, value: Number(numberedL[1] ?? numberedL[2]) };
  const number = /^\d+/.exec(size);
  if (number) return { band: 0, value: Number(number[0]) };
  const value = LETTER_SIZES.indexOf(size);
  return value < 0 ? { band: 3, value: 0 } : { band: 1, value };
}
function sortBySizeLabel(items, labelOf) {
  const labelled = items.map((item, index) => {
    const label = labelOf(item, index);
    return { item, label, ...sizeRank(label) };
  });
  if (labelled.some((entry) => entry.band === 3)) return items;
  return labelled.sort((a, b) => a.band - b.band || a.value - b.value || a.label.localeCompare(b.label, "id")).map((entry) => entry.item);
}

// apps/cashier/catalog/variantLabel.ts
function variantLabel(variant, index, { fallback, locale = "id-ID" } = {}) {
  const { name_localized, attributes, sku } = variant;
  const values = Object.values(attributes ?? {}).filter((value) => typeof value === "string" && value.trim());
  return pickLocalized(name_localized, locale, "").trim() || values.map((value) => value.trim()).join(" / ") || index === 0 && fallback || sku?.trim() || `Varian ${index + 1}`;
}
var sortVariantsForDisplay = (variants) => sortBySizeLabel([...variants], (variant, index) => variantLabel(variant, index));
var selectableVariants = (variants) => sortVariantsForDisplay(variants.filter(({ archived_at }) => !archived_at));

// apps/cashier/catalog/snapshot.ts
var CHANGES_KEY = `${CATALOG_KEY}.changes`;
var SYNC_KEY = `${CATALOG_KEY}.lastSyncAt`;
var stored2 = null;
var written = null;
var latest2 = null;
var MANY_CHANGES = 1 / 20;
onCacheWipe(clearCachedCatalog);
function clearCachedCatalog() {
  stored2 = null;
  written = null;
  latest2 = null;
  quietly(() => {
    for (const key of [CATALOG_KEY, CHANGES_KEY, SYNC_KEY, FIRST_TILES_KEY]) deleteSync(key);
  });
}
function quietly(work) {
  try {
    work();
  } catch (error) {
    console.warn("catalog: not stored", error);
  }
}

// apps/cashier/catalog/visibilitySignal.ts
var written2 = createChannel("catalog written");

// apps/cashier/catalog/catalogStore.ts
var catalogLoad = createStore({ status: "loading" });
var source = null;
var drawings = 0;
var catalogLists = createStore(null);
onCacheWipe(() => {
  source = null;
  drawings++;
  catalogLists.set(null);
  catalogLoad.set({ status: "loading" });
});

// apps/cashier/catalog/useCatalog.ts
var getCatalog = () => catalogOf(catalogLoad.get());
var NOTHING = {
  itemsById: /* @__PURE__ */ new Map(),
  knownItemsById: /* @__PURE__ */ new Map(),
  categoriesById: /* @__PURE__ */ new Map(),
  products: [],
  cats: [],
  categoryById: /* @__PURE__ */ new Map(),
  categoryOptions: []
};
var catalogs = /* @__PURE__ */ new WeakMap();
function catalogOf(load) {
  const known = catalogs.get(load);
  if (known) return known;
  const view = load.status === "ok" ? load.data : NOTHING;
  const catalog = lookUps(view, load.status);
  catalogs.set(load, catalog);
  return catalog;
}
function lookUps(view, status2) {
  const { itemsById, knownItemsById, categoriesById } = view;
  const sizes = /* @__PURE__ */ new Map();
  return {
    ...view,
    status: status2,
    items: [...itemsById.values()],
    categories: view.categoryOptions.map(({ id }) => categoriesById.get(id)).filter((found) => found !== void 0),
    variantsOf(itemId) {
      const found = sizes.get(itemId) ?? selectableVariants(knownItemsById.get(itemId)?.variants ?? []);
      sizes.set(itemId, found);
      return found;
    },
    groupsOf: (itemId) => itemsById.get(itemId)?.modifier_groups ?? []
  };
}

// apps/cashier/order/linePeople.ts
var takesPeople = ({ cls, parentLocalId }) => cls !== "biaya_lain" && !parentLocalId;

// apps/cashier/submit/serviceFields.ts
var nameOnPaper = (name) => [...name].slice(0, 20).join("").trim();
var proofOf = ({ id }) => id ? { discount_approval_id: id } : { offline: true };
function serviceLineFields(line) {
  const { people, weighed, minPrice, minPriceApproval, paketUse, paketCharge, member, kursus, kelas } = line;
  const isLow = minPrice !== void 0 && line.price - (line.optionsPerUnit ?? 0) < minPrice;
  const payee = member?.beneficiary ?? (kursus?.line === "spp" ? kursus.participant : null);
  return {
    ...people?.length && takesPeople(line) && {
      staff: people.slice(0, 2).map(({ staffId, kind, name }) => ({ staff_id: staffId, kind, name: nameOnPaper(name) }))
    },
    ...line.isOpenItem && line.cls === "goods" && { open_revenue_class: "goods" },
    ...weighed && {
      measured_grams: weighed.measuredGrams,
      charged_grams: weighed.chargedGrams,
      ...weighed.bags && { bag_grams: [...weighed.bags] }
    },
    ...isLow && minPriceApproval && {
      min_price_approved_by: minPriceApproval.approverId,
      min_price_approval: proofOf(minPriceApproval)
    },
    ...line.bookingLineId && { booking_line_id: line.bookingLineId },
    ...paketUse && {
      paket_use: {
        ...paketUse.lotId ? { lot_id: paketUse.lotId } : { package_line_ref: paketUse.packageLineRef ?? void 0 },
        content_item_id: paketUse.contentItemId,
        client_event_id: paketUse.clientEventId,
        used_at: paketUse.usedAt,
        ...paketUse.expiredApproval && {
          expired_approved_by: paketUse.expiredApproval.approverId,
          expired_approval: paketUse.expiredApproval.id ? { override_token: paketUse.expiredApproval.id } : { offline: true }
        }
      },
      // The session itself is paid; options come on top.
      ...line.price > 0 && { unit_price_minor: 0, line_add_on_minor: line.price * line.qty }
    },
    ...paketCharge && { paket_charge_ref: paketCharge },
    ...payee && { beneficiary_customer_id: payee.id },
    ...member && {
      ...member.claim && {
        member_claim: {
          starts_on: member.claim.startsOn,
          ends_on: member.claim.endsOn,
          renewal: member.claim.renewal,
          ...member.begins && { begins: member.begins }
        }
      },
      ...member.memberNo && { member_no: member.memberNo }
    },
    ...kursus && {
      kursus: {
        line: kursus.line,
        ...kursus.enrolmentId && { enrolment_id: kursus.enrolmentId },
        ...kursus.billingMonth && { billing_month: kursus.billingMonth }
      }
    },
    ...line.receiptRows && { receipt_rows: [...line.receiptRows] },
    ...kelas && { class_session_id: kelas.sessionId, class_enrolment_id: kelas.enrolmentId }
  };
}
function termsKnown(order) {
  const { knownItemsById } = getCatalog();
  const known = order.flatMap(({ itemId = "" }) => {
    const item = knownItemsById.get(itemId);
    return item?.paket || item?.member ? item.updated_at : [];
  });
  const terms_known_at = known.sort().at(-1);
  return terms_known_at ? { terms_known_at } : {};
}
var serviceSaleFields = ({
  tip,
  tipStaff,
  queue,
  bookingId,
  customerCleared,
  order
}) => ({
  ...termsKnown(order),
  ...tip > 0 && tipStaff && { tip_staff: { staff_id: tipStaff.staffId, name: nameOnPaper(tipStaff.name) } },
  ...queue && { queue_entry_id: queue.entryId },
  ...bookingId && { booking_id: bookingId, ...customerCleared && { customer_cleared: true } }
});

// apps/cashier/submit/billLines.ts
var localIdOf = ({ id, localId }) => localId ?? id;
var billLines = (lines, totals) => lines.map((line) => billLine(line, totals));
var MOST_AGO_S = 604800;
function agoOf({ orderedAt, serverLineId }) {
  if (!orderedAt || serverLineId) return void 0;
  const ago = Math.round((Date.now() - Date.parse(orderedAt)) / 1e3);
  return ago > 0 ? Math.min(ago, MOST_AGO_S) : void 0;
}
function billLine(line, totals) {
  const net = totals.lineNetById.get(line.id) ?? lineGross(line);
  const tax = totals.lineTaxById.get(line.id) ?? 0;
  const discount = totals.lineDiscountById.get(line.id) ?? 0;
  const ownDiscount = lineDiscountGross(line);
  const { itemId = "", modifierIds, modifierQuantities, serialNos } = line;
  return {
    item_id: itemId,
    item_variant_id: line.itemVariantId,
    quantity: line.qty,
    ...itemId && { weight_unit_label: line.qtyUnitLabel ?? "" },
    unit_price_minor: line.price,
    line_subtotal: net,
    line_tax_total: tax,
    line_taxes_by_code: Object.fromEntries(totals.lineTaxesById.get(line.id) ?? []),
    line_discount: discount,
    line_total: net - discount + tax,
    line_add_on_minor: line.lineAddOn,
    modifiers: line.modifiers,
    modifier_ids: modifierIds,
    modifier_quantities: modifierQuantities && modifierIds?.map((id) => modifierQuantities[id] ?? 1),
    note: line.note?.trim() || void 0,
    allergy: line.allergy,
    kitchen_name: line.name,
    course_no: line.courseNo,
    local_id: localIdOf(line),
    parent_local_id: line.parentLocalId,
    bundle_slot_id: line.bundleSlotId,
    pieces: line.pieces,
    ordered_ago_s: agoOf(line),
    serial_nos: serialNos?.length ? serialNos : void 0,
    ...ownDiscount > 0 && {
      engine_line_discount_gross: ownDiscount,
      line_discount_preset_id: line.lineDiscountPresetId,
      line_discount_reason: line.lineDiscountReason
    },
    ...(line.isOpenItem || !itemId) && {
      is_open_item: true,
      open_name: line.name,
      open_taxable: line.openTaxable,
      // Always said, since whoever resumes the bill learns only these.
      open_apply_ppn: line.openApplyPpn ?? line.openTaxable,
      open_apply_pb1: line.openApplyPb1 ?? line.openTaxable,
      open_tax_inclusive: line.openTaxInclusive,
      open_category_id: line.openCategoryId
    },
    ...serviceLineFields(line)
  };
}

// packages/domain/src/money/formatIDR.ts
function formatIDR(amount, { showSymbol = true } = {}) {
  const groups = String(Math.abs(amount)).replace(/\B(?=(\d{3})+$)/g, ".");
  return (amount < 0 ? "-" : "") + (showSymbol ? "Rp " : "") + groups;
}
function formatNumber(value) {
  return formatIDR(value, { showSymbol: false });
}

// apps/cashier/submit/manualDiscount.ts
function manualDiscountFields(totals, discount, lines) {
  const amount = totals.manualDiscount + totals.lineDiscount;
  if (amount <= 0) return {};
  return {
    manual_discount_amount: amount,
    manual_discount_reason: composeManualDiscountReason(discount, lines),
    ...discount?.presetId && discount.amount > 0 && { manual_discount_preset_id: discount.presetId }
  };
}
function composeManualDiscountReason(discount, lines) {
  const ofBill = discount && discount.amount > 0 ? discount.reason : "";
  const ofLines = lines.filter(({ lineDiscount = 0 }) => lineDiscount > 0).map(
    (line) => `${line.name}: ${line.lineDiscountReason || `\u2212${formatIDR(line.lineDiscount ?? 0)}`}`
  );
  return [ofBill, ...ofLines].filter(Boolean).join("; ");
}

// packages/domain/src/money/largestRemainder.ts
function largestRemainder(total, weights) {
  const whole = weights.reduce((sum2, weight) => sum2 + Math.max(0, weight), 0);
  if (total <= 0 || whole <= 0) return weights.map(() => 0);
  const parts = partsOf(total, weights, whole);
  const shares = parts.map((part) => part.quotient);
  let missing = total - shares.reduce((sum2, share3) => sum2 + share3, 0);
  if (missing === 0) return shares;
  const byRemainder = parts.map((part, index) => ({ index, remainder: part.remainder }));
  byRemainder.sort((a, b) => b.remainder - a.remainder || a.index - b.index);
  for (const { index } of byRemainder) {
    if (missing === 0) break;
    shares[index] += 1;
    missing -= 1;
  }
  return shares;
}
function partsOf(total, weights, whole) {
  const positive = weights.map((weight) => Math.max(0, weight));
  if (whole <= Number.MAX_SAFE_INTEGER)
    return positive.map((weight) => mulDivRemainder(total, weight, whole));
  const exact = positive.map((weight) => BigInt(weight));
  const sum2 = exact.reduce((all, weight) => all + weight, 0n);
  return exact.map((weight) => {
    const product = BigInt(total) * weight;
    return { quotient: Number(product / sum2), remainder: Number(product % sum2) };
  });
}

// packages/domain/src/promo/engine/lineViews.ts
function addTaken(taken3, pieces) {
  for (const piece of pieces) {
    const before2 = taken3.get(piece.lineId) ?? { units: 0, gross: 0, net: 0 };
    taken3.set(piece.lineId, {
      units: before2.units + piece.units,
      gross: before2.gross + piece.discountGross,
      net: before2.net + piece.discountNet
    });
  }
}
function firstById(lines) {
  const byId = /* @__PURE__ */ new Map();
  for (const line of lines) if (!byId.has(line.id)) byId.set(line.id, line);
  return byId;
}
function itemView(lines, taken3) {
  return billView(lines, taken3).flatMap((line) => {
    const off = taken3.get(line.id);
    if (!off) return line;
    const qty = line.qty - off.units;
    return qty > 0 ? { ...line, qty } : [];
  });
}
function billView(lines, taken3) {
  return lines.map((line) => {
    const off = taken3.get(line.id);
    return off ? { ...line, lineGross: line.lineGross - off.gross, lineNet: line.lineNet - off.net } : line;
  });
}
function clampTo(pieces, lines) {
  const left = new Map(
    [...firstById(lines)].map(([id, line]) => [id, { gross: line.lineGross, net: line.lineNet }])
  );
  return pieces.map((piece) => {
    const room = left.get(piece.lineId);
    if (!room) return piece;
    const discountGross = Math.max(0, Math.min(piece.discountGross, room.gross));
    const discountNet = Math.max(0, Math.min(piece.discountNet, room.net));
    room.gross -= discountGross;
    room.net -= discountNet;
    return { ...piece, discountGross, discountNet };
  });
}

// packages/domain/src/promo/engine/alignNetToBill.ts
function alignNetToBill(pieces, lines) {
  const byLine = /* @__PURE__ */ new Map();
  for (const piece of pieces) {
    const onLine = byLine.get(piece.lineId);
    if (onLine) onLine.push(piece);
    else byLine.set(piece.lineId, [piece]);
  }
  for (const line of firstById(lines).values()) {
    const onLine = byLine.get(line.id);
    if (onLine && line.taxBp > 0 && !line.fixed && line.lineGross > 0) alignLine(onLine, line);
  }
}
function alignLine(pieces, line) {
  const grosses = pieces.map((piece) => piece.discountGross);
  const gross = grosses.reduce((sum2, part) => sum2 + part, 0);
  if (gross <= 0) return;
  const baseOf = (amount) => extractInclusiveTax(amount, line.taxBp, "half_up").base;
  const lineNet = Math.max(0, line.lineNet);
  const drop = baseOf(line.lineGross) - baseOf(Math.max(line.lineGross - gross, 0));
  const net = Math.min(Math.max(drop, 0), lineNet);
  const ceilings = pieces.map(
    ({ units, discountGross }) => Math.min(discountGross, units >= line.qty ? lineNet : mulDivHalfUp(lineNet, units, line.qty))
  );
  const shares = largestRemainder(net, grosses).map((share3, index) => Math.min(share3, ceilings[index]));
  let excess = net - shares.reduce((sum2, share3) => sum2 + share3, 0);
  pieces.forEach((piece, index) => {
    const more = Math.min(excess, ceilings[index] - shares[index]);
    excess -= more;
    piece.discountNet = shares[index] + more;
  });
}

// packages/domain/src/promo/engine/comboLines.ts
function comboLines(lines) {
  return lines.map(({ id, itemId, qty, unitGross, weighed }) => ({
    id,
    itemId,
    qty,
    unitPrice: unitGross,
    weighed
  }));
}
function countedLines(lines) {
  return lines.filter((line) => !line.weighed && line.qty > 0);
}
function dearestFirst(lines) {
  return [...lines].sort((a, b) => b.unitPrice - a.unitPrice);
}

// packages/domain/src/promo/engine/storedFields.ts
function recordOf(value) {
  return typeof value === "object" && value !== null && !Array.isArray(value) ? value : null;
}
function wholeNumber(value) {
  return Number.isFinite(value) ? Math.trunc(value) : 0;
}
function finiteNumber(value) {
  return Number.isFinite(value) ? value : 0;
}

// packages/domain/src/promo/engine/bundlePrice.ts
function parseBundlePriceRule(value) {
  const stored4 = recordOf(value);
  const itemIds = stored4?.["item_ids"];
  const bundledPrice = stored4?.["bundled_price"];
  if (!Array.isArray(itemIds) || itemIds.length === 0) return null;
  if (!itemIds.every((id) => typeof id === "string" && id !== "")) return null;
  if (!Number.isSafeInteger(bundledPrice) || bundledPrice < 1) return null;
  return { itemIds, bundledPrice };
}
function computeBundlePriceTakes(rule, lines) {
  const counted = countedLines(lines);
  const parts = [...new Set(rule.itemIds)].map((itemId) => ({
    perBundle: rule.itemIds.filter((id) => id === itemId).length,
    lines: dearestFirst(counted.filter((line) => line.itemId === itemId))
  }));
  const takesOf = (bundles) => parts.flatMap((part) => firstUnits(part.lines, part.perBundle * bundles));
  const savingOf = (bundles) => takesOf(bundles).reduce((sum2, take) => sum2 + take.value, 0) - bundles * rule.bundledPrice;
  const complete = parts.map((part) => Math.floor(unitsOf(part.lines) / part.perBundle));
  let saving = 0;
  let useless = Math.min(...complete) + 1;
  while (useless - saving > 1) {
    const middle = Math.floor((saving + useless) / 2);
    if (savingOf(middle) > savingOf(middle - 1)) saving = middle;
    else useless = middle;
  }
  return { amount: savingOf(saving), takes: takesOf(saving) };
}
function unitsOf(lines) {
  return lines.reduce((sum2, line) => sum2 + line.qty, 0);
}
function firstUnits(lines, count2) {
  const takes = [];
  let left = count2;
  for (const line of lines) {
    const units = Math.min(line.qty, left);
    if (units > 0) takes.push({ lineId: line.id, units, value: units * line.unitPrice });
    left -= units;
  }
  return takes;
}

// packages/domain/src/promo/engine/percentBpOf.ts
var FULL_DISCOUNT_BP = 1e4;
function promoPercentToBp(percent) {
  const value = finiteNumber(percent);
  return limitBp(value <= 100 ? value * 100 : value);
}
function percentBpOf(value, which = "off") {
  const fields = recordOf(value) ?? {};
  const bp = fields[which === "off" ? "percent_bp" : "get_discount_bp"];
  if (bp != null) return limitBp(finiteNumber(bp));
  return which === "off" ? promoPercentToBp(fields["percent"]) : limitBp(finiteNumber(fields["get_discount_percent"]) * 100);
}
function limitBp(bp) {
  return Math.min(Math.max(Math.round(bp), 0), FULL_DISCOUNT_BP);
}

// packages/domain/src/promo/engine/bxgy.ts
function parseBxgyRule(value) {
  const stored4 = recordOf(value);
  const buyQty = stored4?.["buy_qty"];
  const getQty = stored4?.["get_qty"];
  const itemIds = stored4?.["applies_to_item_ids"] ?? null;
  if (!isCount(buyQty) || !isCount(getQty)) return null;
  if (itemIds !== null && !isTextList(itemIds)) return null;
  const select = stored4?.["select"];
  return {
    buyQty,
    getQty,
    getDiscountBp: percentBpOf(value, "get"),
    restricted: itemIds !== null,
    itemIds: itemIds ?? [],
    select: typeof select === "string" && select !== "" ? select : "cheapest"
  };
}
function computeBxgyTakes(rule, lines) {
  const listed = new Set(rule.itemIds);
  const sharing = countedLines(lines).filter((line) => !rule.restricted || listed.has(line.itemId));
  const inOrder = rule.select === "cheapest" ? dearestFirst(sharing) : sharing;
  const group = rule.buyQty + rule.getQty;
  const units = inOrder.reduce((sum2, line) => sum2 + line.qty, 0);
  const grouped = units - units % group;
  const givenOf2 = (n) => Math.floor(n / group) * rule.getQty + Math.max(0, n % group - rule.buyQty);
  const takes = [];
  let from = 0;
  for (const line of inOrder) {
    const to = Math.min(from + line.qty, grouped);
    const given = givenOf2(to) - givenOf2(from);
    if (given > 0) {
      const unitOff = mulDivFloor(line.unitPrice, rule.getDiscountBp, FULL_DISCOUNT_BP);
      takes.push({ lineId: line.id, units: given, value: given * unitOff });
    }
    from = to;
  }
  return { takes };
}
function isCount(value) {
  return Number.isSafeInteger(value) && value > 0;
}
function isTextList(value) {
  return Array.isArray(value) && value.every((entry) => typeof entry === "string");
}

// packages/domain/src/promo/engine/orderPromoValue.ts
var FIELDS = /* @__PURE__ */ new Map([
  ["percent_off", ["percent", "amount_minor", "max_off_minor"]],
  ["fixed_off", ["amount_minor", "amount"]],
  [
    "threshold_spend",
    ["min_subtotal", "amount_minor", "amount", "discount_amount", "percent", "max_off_minor"]
  ]
]);
function decodeOrderPromoValue(kind, value) {
  const fields = FIELDS.get(kind);
  if (!fields) return null;
  const decoded = Object.fromEntries(fields.map((field) => [field, 0]));
  if (value == null) return decoded;
  const stored4 = recordOf(value);
  if (!stored4) return null;
  for (const [name, content] of Object.entries(stored4)) {
    const field = fields.find((known) => known === name) ?? fields.find((known) => known === name.toLowerCase());
    if (!field || content === null) continue;
    if (!(field === "percent" ? Number.isFinite(content) : isInt64(content))) return null;
    decoded[field] = content;
  }
  return decoded;
}
function amountOff({ amount_minor, amount, discount_amount }) {
  return amount_minor || amount || discount_amount || 0;
}
function isInt64(value) {
  return Number.isInteger(value) && value >= -(2 ** 63) && value < 2 ** 63;
}

// packages/domain/src/promo/engine/spread.ts
function spreadGross(promotion, amount, lines) {
  const weights = lines.map((line) => line.lineGross);
  const shares = largestRemainder(amount, weights);
  return lines.map((line, index) => pieceOn(line, promotion, line.qty, shares[index], false)).filter((piece) => piece !== null);
}
function fromTakes(promotion, takes, grosses, free, lines) {
  const lineOf = firstById(lines);
  return takes.map((take, index) => pieceOn(lineOf.get(take.lineId), promotion, take.units, grosses[index], free)).filter((piece) => piece !== null);
}
function pieceOn(line, promotion, units, discountGross, free) {
  if (!line || discountGross <= 0 || line.lineGross <= 0) return null;
  const discountNet = mulDivHalfUp(discountGross, line.lineNet, line.lineGross);
  return { lineId: line.id, promotionId: promotion.id, units, discountNet, discountGross, free };
}

// packages/domain/src/promo/engine/amountOutcome.ts
function thresholdBase(lines) {
  return lines.reduce((sum2, line) => sum2 + wholeNumber(line.lineGross), 0);
}
function amountOutcome(promotion, lines) {
  if (promotion.kind === "bxgy") return bxgyOutcome(promotion, lines);
  if (promotion.kind === "bundle_price") return bundleOutcome(promotion, lines);
  const value = decodeOrderPromoValue(promotion.kind, promotion.value);
  if (!value) return "nothing_to_discount";
  if (promotion.kind === "fixed_off") return grossOutcome(promotion, lines, amountOff(value), 0);
  const isThreshold = promotion.kind === "threshold_spend";
  if (isThreshold && thresholdBase(lines) < (value.min_subtotal ?? 0)) return "min_subtotal_not_met";
  const bp = percentBpOf(promotion.value);
  const cap = value.max_off_minor ?? 0;
  if (bp > 0) return percentOutcome(promotion, lines, bp, cap);
  return isThreshold ? grossOutcome(promotion, lines, amountOff(value), cap) : "nothing_to_discount";
}
function percentOutcome(promotion, lines, bp, cap) {
  return grossOutcome(promotion, lines, mulDivFloor(thresholdBase(lines), bp, FULL_DISCOUNT_BP), cap);
}
function grossOutcome(promotion, lines, amount, cap) {
  const capped = Math.min(amount, cap > 0 ? cap : amount, thresholdBase(lines));
  return orReason(spreadGross(promotion, capped, lines), "nothing_to_discount");
}
function bxgyOutcome(promotion, lines) {
  const rule = parseBxgyRule(promotion.value);
  if (!rule || rule.getDiscountBp === 0) return "bxgy_threshold_not_met";
  const { takes } = computeBxgyTakes(rule, comboLines(lines));
  const free = rule.getDiscountBp === FULL_DISCOUNT_BP;
  const grosses = takes.map((take) => take.value);
  return orReason(fromTakes(promotion, takes, grosses, free, lines), "bxgy_threshold_not_met");
}
function bundleOutcome(promotion, lines) {
  const rule = parseBundlePriceRule(promotion.value);
  if (!rule) return "bundle_not_completed";
  const { amount, takes } = computeBundlePriceTakes(rule, comboLines(lines));
  const grosses = largestRemainder(
    amount,
    takes.map((take) => take.value)
  );
  return orReason(fromTakes(promotion, takes, grosses, false, lines), "bundle_not_completed");
}
function orReason(pieces, reason) {
  return pieces.length > 0 ? pieces : reason;
}

// packages/domain/src/promo/engine/conditions.ts
function readConditions(value) {
  const stored4 = recordOf(value) ?? {};
  const days = stored4["day_of_week"];
  return {
    days: Array.isArray(days) && days.every(Number.isInteger) ? days : [],
    window: windowOf(stored4["hour_window"]),
    outletIds: textsOf(stored4["outlet_ids"]),
    paymentMethods: textsOf(stored4["payment_method"]),
    orderTypes: textsOf(stored4["order_types"]),
    memberOnly: stored4["member_only"] === true
  };
}
function sameOrderType(a, b) {
  return plainOrderType(a) === plainOrderType(b);
}
function plainOrderType(text) {
  return text.toLowerCase().replaceAll("_", "");
}
function textsOf(value) {
  return Array.isArray(value) ? value.map(String) : [];
}
function windowOf(value) {
  const stored4 = recordOf(value);
  const start = minuteOfDay(stored4?.["start"]);
  const end = minuteOfDay(stored4?.["end"]);
  return start === null || end === null ? null : { start, end };
}
function minuteOfDay(value) {
  const match = typeof value === "string" ? /^(\d{1,2}):(\d\d)(?::\d\d)?$/.exec(value.trim()) : null;
  if (!match) return null;
  const minute = Number(match[1]) * 60 + Number(match[2]);
  return Number(match[2]) < 60 && minute <= 24 * 60 ? minute : null;
}

// packages/domain/src/promo/engine/parseRfc3339Ms.ts
var RFC_3339 = /^(\d{4})-(\d\d)-(\d\d)T(\d\d):(\d\d):(\d\d)(?:\.(\d+))?(?:Z|([+-])(\d\d):(\d\d))$/i;
function parseRfc3339Ms(text) {
  const match = typeof text === "string" ? RFC_3339.exec(text) : null;
  if (!match) return null;
  const [year, month, day, hour, minute, second] = match.slice(1, 7).map(Number);
  const zoneHour = Number(match[9] ?? 0);
  const zoneMinute = Number(match[10] ?? 0);
  if (hour > 23 || minute > 59 || second > 59 || zoneHour > 23 || zoneMinute > 59) return null;
  const date = /* @__PURE__ */ new Date(0);
  date.setUTCFullYear(year, month - 1, day);
  if (date.getUTCMonth() !== month - 1 || date.getUTCDate() !== day) return null;
  const ms = Number((match[7] ?? "").slice(0, 3).padEnd(3, "0"));
  const zoneMs = (zoneHour * 60 + zoneMinute) * 6e4 * (match[8] === "-" ? -1 : 1);
  return date.getTime() + ((hour * 60 + minute) * 60 + second) * 1e3 + ms - zoneMs;
}

// packages/domain/src/promo/engine/timeReason.ts
var MINUTE_MS = 6e4;
var DAY_MS = 864e5;
function timeReason(at, validity, { days, window: window2 }, clock) {
  if (validity.from !== null && at < validity.from) return "not_yet_active";
  if (validity.to !== null && at >= validity.to) return "expired";
  if (days.length === 0 && !window2) return null;
  const local = at + clock.utcOffsetMin * MINUTE_MS;
  const minute = Math.floor(remainder(local, DAY_MS) / MINUTE_MS);
  const acrossMidnight = window2 !== null && window2.start > window2.end;
  if (days.length > 0) {
    const day = acrossMidnight && minute < window2.end ? Math.floor(local / DAY_MS) - 1 : Math.floor((local - clock.dayCutoffMin * MINUTE_MS) / DAY_MS);
    if (!days.includes(remainder(day + 4, 7))) return "condition_day_of_week";
  }
  if (window2) {
    const inside2 = acrossMidnight ? minute >= window2.start || minute < window2.end : minute >= window2.start && minute < window2.end;
    if (!inside2) return "condition_hour_window";
  }
  return null;
}
function remainder(value, by) {
  return (value % by + by) % by;
}

// packages/domain/src/promo/engine/gate.ts
function gate(promotion, bill) {
  const { ctx } = bill;
  if (bill.force) return bill.openLines;
  if (promotion.archived) return "archived";
  if (promotion.scope !== "order") return "scope_unsupported";
  if (promotion.hasCap && !ctx.online) return "needs_online";
  const conditions = readConditions(promotion.conditions);
  const validity = { from: parseRfc3339Ms(promotion.validFrom), to: parseRfc3339Ms(promotion.validTo) };
  const reasonAt = (at) => timeReason(at, validity, conditions, bill.clock);
  const lines = bill.openLines.filter((line) => reasonAt(line.orderedMs) === null);
  if (lines.length === 0) {
    const reason = reasonAt(bill.openLines[0]?.orderedMs ?? bill.at);
    if (reason) return reason;
  }
  if (promotion.requiresCoupon && !promotion.couponSatisfied) return "coupon_required";
  if ((promotion.requiresMember || conditions.memberOnly) && !ctx.isMember) return "member_only";
  if (!allows(conditions.outletIds, ctx.outletId)) return "condition_outlet";
  if (ctx.paymentMethod != null && !allows(conditions.paymentMethods, ctx.paymentMethod)) {
    return "condition_payment_method";
  }
  if (!allows(conditions.orderTypes, ctx.orderType, sameOrderType)) return "condition_order_type";
  if (promotion.capExhausted === "total") return "cap_total_exhausted";
  if (promotion.capExhausted === "per_customer") return "cap_per_customer_exhausted";
  return lines;
}
function allows(list2, value, same = Object.is) {
  return list2.length === 0 || list2.some((entry) => same(entry, value));
}

// packages/domain/src/promo/engine/candidates.ts
function promotionsById(promotions) {
  const first = /* @__PURE__ */ new Map();
  for (const promotion of promotions) if (!first.has(promotion.id)) first.set(promotion.id, promotion);
  return first;
}
function gateAll(promotions, bill) {
  const candidates = /* @__PURE__ */ new Map();
  const reasons2 = /* @__PURE__ */ new Map();
  for (const promotion of promotions) {
    const lines = gate(promotion, bill);
    if (typeof lines === "string") reasons2.set(promotion.id, lines);
    else candidates.set(promotion.id, { promotion, lines });
  }
  return { candidates, reasons: reasons2 };
}
function selectedOf(ids, candidates) {
  return [...new Set(ids)].flatMap((id) => candidates.get(id) ?? []);
}

// packages/domain/src/promo/engine/promoLevel.ts
function promoLevel(kind) {
  return kind === "bxgy" || kind === "bundle_price" ? "item" : "bill";
}

// packages/domain/src/promo/engine/stackOf.ts
function stackOf(selected, force) {
  const stack = { pieces: /* @__PURE__ */ new Map(), reasons: /* @__PURE__ */ new Map() };
  const taken3 = /* @__PURE__ */ new Map();
  for (const { candidate, alone } of bestFirst(selected.filter(isItemLevel), stack.reasons)) {
    const { promotion, lines } = candidate;
    const view = itemView(lines, taken3);
    const outcome = taken3.size === 0 ? alone : amountOutcome(promotion, view);
    if (typeof outcome === "string") {
      stack.reasons.set(promotion.id, "stack_replaced");
      continue;
    }
    const pieces = clampTo(outcome, view);
    stack.pieces.set(promotion.id, pieces);
    addTaken(taken3, pieces);
  }
  const onBill = selected.filter((candidate) => !isItemLevel(candidate));
  const replaced = force ? [] : onBill.slice(0, -1);
  for (const { promotion } of replaced) stack.reasons.set(promotion.id, "stack_replaced");
  for (const candidate of onBill.slice(replaced.length)) {
    const outcome = billOutcome(candidate, taken3);
    if (typeof outcome === "string") {
      stack.reasons.set(candidate.promotion.id, outcome);
    } else {
      stack.pieces.set(candidate.promotion.id, outcome);
      addTaken(taken3, outcome);
    }
  }
  return stack;
}
function billOutcome({ promotion, lines }, taken3) {
  const outcome = amountOutcome(promotion, billView(lines, taken3));
  return outcome === "min_subtotal_not_met" && belowAfterItems(promotion, lines) ? "below_min_after_items" : outcome;
}
function isItemLevel({ promotion }) {
  return promoLevel(promotion.kind) === "item";
}
function stackGross(stack) {
  let sum2 = 0;
  for (const pieces of stack.pieces.values()) sum2 += grossOf(pieces);
  return sum2;
}
function byCreation(a, b) {
  const [first, second] = [a, b].map(({ promotion }) => parseRfc3339Ms(promotion.createdAt) ?? Infinity);
  return first === second ? 0 : first - second;
}
function bestFirst(candidates, reasons2) {
  const giving = candidates.flatMap((candidate) => {
    const alone = amountOutcome(candidate.promotion, candidate.lines);
    if (typeof alone !== "string") return { candidate, alone, gross: grossOf(alone) };
    reasons2.set(candidate.promotion.id, alone);
    return [];
  });
  return giving.sort((a, b) => b.gross - a.gross || byCreation(a.candidate, b.candidate));
}
function belowAfterItems(promotion, lines) {
  const minimum = decodeOrderPromoValue(promotion.kind, promotion.value)?.min_subtotal ?? 0;
  return thresholdBase(lines) >= minimum;
}
function grossOf(pieces) {
  return pieces.reduce((sum2, piece) => sum2 + piece.discountGross, 0);
}

// packages/domain/src/promo/engine/chooseStack.ts
function chooseStack(selected, force) {
  const exclusive = selected.filter(({ promotion }) => promotion.isExclusive);
  if (force || selected.length < 2 || exclusive.length === 0) return stackOf(selected, force);
  const rest = selected.filter(({ promotion }) => !promotion.isExclusive);
  const together = stackOf(rest, false);
  const alone = exclusive.map((candidate) => {
    const stack = stackOf([candidate], false);
    return { candidate, stack, gross: stackGross(stack) };
  });
  const best = alone.sort((a, b) => b.gross - a.gross || byCreation(a.candidate, b.candidate))[0];
  return rest.length === 0 || best.gross > stackGross(together) ? refusing(
    best.stack,
    selected.filter((candidate) => candidate !== best.candidate),
    "exclusive_alone_better"
  ) : refusing(together, exclusive, "exclusive_rest_better");
}
function refusing(stack, losers, reason) {
  for (const { promotion } of losers) stack.reasons.set(promotion.id, reason);
  return stack;
}

// packages/domain/src/promo/engine/readBill.ts
function readBill({ lines = [], ctx, force }) {
  const at = parseRfc3339Ms(ctx.at) ?? 0;
  const read3 = lines.map((line) => ({
    id: line.id,
    itemId: line.itemId,
    qty: wholeNumber(line.qty),
    weighed: line.weighed,
    fixed: line.fixed,
    unitGross: wholeNumber(line.unitGross),
    lineGross: wholeNumber(line.lineGross),
    lineNet: wholeNumber(line.lineNet),
    taxBp: wholeNumber(line.taxBp),
    orderedMs: parseRfc3339Ms(line.orderedAt) ?? at
  }));
  return {
    lines: read3,
    openLines: read3.filter((line) => !line.fixed),
    ctx,
    at,
    clock: { utcOffsetMin: wholeNumber(ctx.utcOffsetMin), dayCutoffMin: wholeNumber(ctx.dayCutoffMin) },
    force: force === true
  };
}

// packages/domain/src/promo/engine/evaluatePromotions.ts
var PROMO_ENGINE_VERSION = "1";
function evaluatePromotions(input) {
  const bill = readBill(input);
  const promotions = promotionsById(input.promotions ?? []);
  const { candidates, reasons: reasons2 } = gateAll(promotions.values(), bill);
  const selected = selectedOf(input.selectedIds ?? [], candidates);
  const stack = chooseStack(selected, bill.force);
  for (const [id, reason] of [...reasonsOfOthers(candidates, selected, stack), ...stack.reasons]) {
    reasons2.set(id, reason);
  }
  const units = [...promotions.keys()].flatMap((id) => stack.pieces.get(id) ?? []);
  alignNetToBill(units, bill.lines);
  const result2 = { applied: [], units, totalNet: 0, totalGross: 0, reasons: [] };
  for (const promotionId of promotions.keys()) {
    const pieces = stack.pieces.get(promotionId);
    const code = reasons2.get(promotionId);
    if (pieces) {
      const amountNet = pieces.reduce((sum2, piece) => sum2 + piece.discountNet, 0);
      const amountGross = pieces.reduce((sum2, piece) => sum2 + piece.discountGross, 0);
      result2.applied.push({ promotionId, amountNet, amountGross });
      result2.totalNet += amountNet;
      result2.totalGross += amountGross;
    } else if (code) {
      result2.reasons.push({ promotionId, code });
    }
  }
  return result2;
}
function* reasonsOfOthers(candidates, selected, stack) {
  const taken3 = /* @__PURE__ */ new Map();
  for (const candidate of selected) {
    if (isItemLevel(candidate)) addTaken(taken3, stack.pieces.get(candidate.promotion.id) ?? []);
  }
  for (const [id, candidate] of candidates) {
    if (selected.includes(candidate)) continue;
    const outcome = isItemLevel(candidate) ? amountOutcome(candidate.promotion, candidate.lines) : billOutcome(candidate, taken3);
    if (typeof outcome === "string") yield [id, outcome];
  }
}

// apps/cashier/submit/promoWireFields.ts
function promoWireFields({ promo }, order) {
  const applied = promo?.result.applied.filter(({ amountGross }) => amountGross > 0) ?? [];
  if (!promo || applied.length === 0) return {};
  const lineOf = new Map(order.map((line) => [line.id, line]));
  const block = {
    engine: PROMO_ENGINE_VERSION,
    mode: modeOf(promo),
    promotions: applied.map(({ promotionId, amountNet, amountGross }) => ({
      promotion_id: promotionId,
      amount_minor: amountNet,
      amount_gross_minor: amountGross
    })),
    lines: promo.result.units.flatMap((unit) => {
      const line = lineOf.get(unit.lineId);
      if (!line) return [];
      return {
        line_ref: line.serverLineId ?? localIdOf(line),
        promotion_id: unit.promotionId,
        units: String(line.qtyUnitLabel ? line.qty : unit.units),
        discount_minor: unit.discountNet,
        discount_gross_minor: unit.discountGross,
        free: unit.free
      };
    }),
    coupon_codes: promo.applied.flatMap(({ couponCode }) => couponCode ?? [])
  };
  const promo_discount_amount = applied.reduce((sum2, { amountNet }) => sum2 + amountNet, 0);
  return { promo: block, promo_discount_amount };
}
function modeOf({ applied }) {
  if (currentStatus() !== "online") return "offline";
  return applied.some(({ isHeld }) => isHeld) ? "split_share" : "unchecked";
}

// apps/cashier/submit/settlement.ts
var sumOf = (tenders, field) => tenders.reduce((sum2, tender) => sum2 + (tender[field] ?? 0), 0);
function settlementOf(tenders) {
  const [first, second] = tenders;
  if (!first) return { payment: { method: "cash", amount: 0 } };
  if (!second) return { payment: first };
  const amount = sumOf(tenders, "amount");
  const change3 = sumOf(tenders, "change_amount");
  return {
    payment: {
      method: first.method,
      amount,
      ...change3 > 0 && { tendered_amount: amount + change3, change_amount: change3 }
    },
    payments: [...tenders]
  };
}

// apps/cashier/submit/saleBody.ts
var paidFields = ({ cart: cart2, totals, tenders, outlet, terms }) => ({
  lines_gross_minor: addAmounts(cart2.order.map(lineGross)),
  ...chargeTerms(cart2, outlet),
  ...billFigures(totals),
  ...manualDiscountFields(totals, cart2.discount, cart2.order),
  ...promoWireFields(totals, cart2.order),
  ...serviceSaleFields(cart2),
  ...settlementOf(tenders),
  ...terms
});
function chargeTerms({ orderType, platform }, outlet) {
  return {
    pb1_charged: pb1ChargedFor(outlet, pricingOrderType(orderType, platform)),
    ppn_on_service_charge: outlet.ppn_on_service_charge,
    tax_rates_charged: taxRatesChargedFor(outlet)
  };
}
function guestFields(cart2) {
  const { orderType, platform, platformOrder, table, guests, customer, customerName, delivery } = cart2;
  const name = effectiveCustomerName(customer, customerName);
  return {
    fulfillment_type: fulfillmentForOrderType(orderType),
    ...orderType === "dinein" && table && { table_id: table.id, ...guests > 0 && { guest_count: guests } },
    ...customer && { customer_id: customer.id },
    ...name && { customer_name: name },
    ...platformPayloadFields(platform, platformOrder),
    ...deliveryPayloadFields(delivery, orderType === "delivery")
  };
}
var buildClosePayBody = (sale, about) => ({ ...about, ...paidFields(sale) });
function buildSaleBody(sale, about) {
  const { cart: cart2, totals, outlet } = sale;
  return {
    ...about,
    outlet_id: outlet.id,
    vertical: outlet.vertical,
    price_list: priceListFor(outlet.vertical, cart2.orderType),
    ...guestFields(cart2),
    lines: billLines(cart2.order, totals),
    ...paidFields(sale),
    ...outlet.vertical === "fnb" && {
      kitchen_print_client_mode: outlet.kitchen_print_mode ?? "cashier"
    }
  };
}

// apps/cashier/api/write/clientEventId.ts
var newClientEventId = secureUuidV4;

// apps/cashier/api/outbox/ids/memos.ts
var import_react6 = __toESM(require_react());
var ackedNews = createChannel("outbox memos");
var subscribeAcked = ackedNews.subscribe;
var lastSentNews = createChannel("outbox memos");
var subscribeLastSent = lastSentNews.subscribe;

// apps/cashier/api/storage/unreadable.ts
var unreadableRecords = createStore(0, "device");
var kept2 = 0;
function setAside(texts, records2 = texts.length) {
  for (const text of texts) {
    const key = `${OUTBOX_RECOVERY_PREFIX}${Date.now()}.${kept2++}`;
    setStringSync(key, text);
    if (getStringSync(key) !== text) throw new Error("storage: an unreadable text could not be kept");
  }
  unreadableRecords.set((before2) => before2 + records2);
}

// apps/cashier/api/outbox/files/attachedFiles.ts
function createKeptFiles(kind, folder) {
  const directory = `${files.documentDirectory}${folder}`;
  const fresh = /* @__PURE__ */ new Set();
  return {
    /** Copies what the camera or the picker gave, since the system clears that away when it likes. */
    async keep(picture) {
      if (!files.documentDirectory) throw new Error("outbox: this device keeps no files");
      const fileUri = directory + secureUuidV4() + (picture.mimeType === "image/png" ? ".png" : ".jpg");
      fresh.add(fileUri);
      await files.keepCopy(picture.uri, fileUri);
      return { fileUri, mimeType: picture.mimeType };
    },
    /** Fails when the picture is gone. */
    async part({ fileUri, mimeType }) {
      if (!await files.exists(fileUri)) throw new Error(`outbox: the picture ${fileUri} is gone`);
      const file = await files.toUpload(fileUri);
      const fileName = fileUri.slice(fileUri.lastIndexOf("/") + 1);
      return { uri: fileUri, mimeType, fileName, ...file && { file } };
    },
    displayUri: ({ fileUri }) => files.displayUri(fileUri),
    remove: (fileUri) => files.remove(fileUri),
    /** Removes what a crash left without an entry. `live` comes from `loadLists`, which never takes closed for empty. */
    async sweep(live) {
      const named = new Set(live.filter((entry) => entry.kind === kind).map(fileOf));
      for (const name of await files.list(directory)) {
        const fileUri = directory + name;
        if (!named.has(fileUri) && !fresh.has(fileUri)) await files.remove(fileUri);
      }
    }
  };
}
var ATTENDANCE_PHOTO_FOLDER = "attendance-photos/";
var receiptPhotoFiles = createKeptFiles("receiptPhoto", "receipt-photos/");
var attendanceFiles = createKeptFiles("attendancePunch", ATTENDANCE_PHOTO_FOLDER);
var hasFile = (entry) => entry.kind === "receiptPhoto" || entry.kind === "attendancePunch";
var fileOf = (entry) => hasFile(entry) ? entry.fileUri : void 0;

// apps/cashier/api/outbox/queue/salvage.ts
var LONGEST = 1e6;
function salvageRecords(text, isRecord2) {
  const found = [];
  let start = text.indexOf("{");
  while (start >= 0) {
    const end = endOfObject(text, start);
    const record = end > 0 ? parsed(text.slice(start, end)) : void 0;
    const whole = isRecord2(record);
    if (whole) found.push(record);
    start = text.indexOf("{", whole ? end : start + 1);
  }
  return found;
}
function endOfObject(text, start) {
  const limit = Math.min(text.length, start + LONGEST);
  let depth = 0;
  let quoted = false;
  for (let at = start; at < limit; at++) {
    const character = text[at];
    if (quoted) {
      if (character === "\\") at++;
      else if (character === '"') quoted = false;
    } else if (character === '"') {
      quoted = true;
    } else if (character === "{") {
      depth++;
    } else if (character === "}") {
      depth--;
      if (depth === 0) return at + 1;
    }
  }
  return 0;
}
function parsed(text) {
  try {
    return JSON.parse(text);
  } catch {
    return void 0;
  }
}

// apps/cashier/api/outbox/queue/firstVersion.ts
function isSale(value) {
  const { clientEventId, enqueuedAt, body } = value ?? {};
  return typeof clientEventId === "string" && typeof enqueuedAt === "string" && typeof body === "object";
}
function firstVersionSales(text) {
  const sales = salvageRecords(text, isSale).map(
    ({ clientEventId, enqueuedAt, body, lastError }) => ({
      kind: "sale",
      clientEventId,
      enqueuedAt,
      // As it was sent then; the server decides about it.
      body: { client_event_id: clientEventId, ...body },
      ...lastError && { lastError }
    })
  );
  return { sales, isWhole: lengthOf(text) === sales.length };
}
function lengthOf(text) {
  try {
    const value = JSON.parse(text);
    return Array.isArray(value) ? value.length : void 0;
  } catch {
    return void 0;
  }
}

// apps/cashier/api/outbox/queue/kinds.ts
var kinds = {
  sale: { money: true, kept: true, body: true },
  openTab: { body: true },
  addLines: {},
  fireCourse: {},
  closeAndPay: { money: true, kept: true, body: true },
  createCustomer: { body: true },
  setTabGuestCount: {},
  setTabReductions: { body: true },
  attachTabCustomer: {},
  createDebt: { money: true },
  topUp: { money: true, kept: true, body: true },
  kitchenState: {},
  cancelSentLine: {},
  splitCancel: {},
  voidOrder: { money: true },
  refundOrder: { money: true },
  moveTable: {},
  orderAbsorb: {},
  partialPayment: { money: true },
  addOrderNote: {},
  areaOrder: { about: "outletId" },
  redeemVoucher: {},
  openShift: { money: true, body: true },
  closeShift: { money: true, kept: true },
  tillMovement: { money: true },
  expense: { money: true },
  receiptPhoto: {},
  itemTempOut: { about: "itemId" },
  setAvailabilitySchedule: { about: "itemId" },
  createAvailabilityPeriod: { about: "itemId", body: true },
  deleteAvailabilityPeriod: { about: "periodId" },
  createBundleSlot: { about: "itemId", body: true },
  patchBundleSlot: { about: "slotId", body: true },
  deleteBundleSlot: { about: "slotId" },
  createBundleSlotOption: { about: "slotId", body: true },
  patchBundleSlotOption: { about: "optionId", body: true },
  deleteBundleSlotOption: { about: "optionId" },
  receiptLink: { silent: true },
  feedback: {},
  createStaff: { body: true },
  changeOwnPin: {},
  resetStaffPin: {},
  serviceStaffPut: { about: "staffId", body: true },
  serviceStaffArchive: { about: "staffId" },
  serviceStaffRestore: { about: "staffId" },
  serviceStaffDay: { about: "staffId" },
  serviceStaffDayClear: { about: "staffId" },
  attendancePunch: { kept: true },
  titipanStatus: { about: "orderId" },
  titipanCollect: { money: true, kept: true, about: "orderId", body: true },
  titipanLinesReady: { about: "orderId" },
  titipanPickup: { about: "orderId" },
  serviceBookingCreate: { kept: true, body: true },
  serviceBookingStatus: { about: "bookingId" },
  serviceBookingPay: { money: true, kept: true, about: "bookingId" },
  memberCheckin: { kept: true },
  kelasEnrolment: { kept: true, body: true },
  kelasEnrolmentCancel: { kept: true },
  kelasAttendance: { kept: true },
  staffPayout: { money: true, kept: true },
  queueWrite: { about: "entryId", body: true },
  reservationSeat: {},
  waitlistSeat: {},
  waitlistCall: {},
  cartCleared: { silent: true },
  rentalStart: { money: true, body: true },
  rentalEvent: { money: true, body: true },
  rentalStop: { money: true, body: true },
  rentalTicket: { money: true },
  rentalOvertime: { money: true },
  rentalOpenTableClose: { money: true, body: true },
  bookingArrive: { body: true },
  bookingUnseat: {}
};
var rulesOf = (kind) => kinds[kind];
var isWhole = (entry) => !rulesOf(entry.kind)?.body || typeof entry.body === "object";

// apps/cashier/api/outbox/queue/storedEntries.ts
var entryKey = ({ kind, clientEventId }) => `${kind} ${clientEventId}`;
function isEntry(value) {
  const { kind, clientEventId, enqueuedAt } = value ?? {};
  const isNamed = [kind, clientEventId, enqueuedAt].every((field) => typeof field === "string");
  return isNamed && isWhole(value);
}
function createStoredEntries(list2) {
  const slots3 = /* @__PURE__ */ new Map();
  function replace(versions) {
    list2.edit(versions.map(([former, entry]) => [slots3.get(former), JSON.stringify(entry)]));
    for (const [former, entry] of versions) {
      slots3.set(entry, slots3.get(former));
      slots3.delete(former);
    }
  }
  function append(entries) {
    const added = list2.append(...entries.map((entry) => JSON.stringify(entry)));
    entries.forEach((entry, index) => {
      slots3.set(entry, added[index]);
    });
  }
  function remove(entries) {
    list2.edit(entries.map((entry) => [slots3.get(entry), null]));
    for (const entry of entries) slots3.delete(entry);
  }
  return {
    append,
    /** Throws while the store is not open. */
    load() {
      const unreadable = [];
      slots3.clear();
      for (const item of list2.items()) {
        const entry = readEntry(item.text);
        if (entry) slots3.set(entry, item.slot);
        else unreadable.push(item);
      }
      return { entries: [...slots3.keys()], unreadable };
    },
    /** Stores what is new in the list, and answers the function that removes what is no longer in it. */
    store(next) {
      const staying = new Set(next);
      const leaving = /* @__PURE__ */ new Map();
      for (const entry of slots3.keys()) if (!staying.has(entry)) leaving.set(entryKey(entry), entry);
      const changed = [];
      const added = [];
      for (const entry of next) {
        if (slots3.has(entry)) continue;
        const former = leaving.get(entryKey(entry));
        if (former) changed.push([former, entry]);
        else added.push(entry);
        leaving.delete(entryKey(entry));
      }
      replace(changed);
      append(added);
      return () => remove([...slots3.keys()].filter((entry) => !staying.has(entry)));
    },
    removeItems: (items) => list2.edit(items.map(({ slot }) => [slot, null]))
  };
}
function readEntry(text) {
  try {
    const value = JSON.parse(text);
    return isEntry(value) ? value : null;
  } catch {
    return null;
  }
}

// apps/cashier/api/outbox/queue/lists.ts
var storedQueue = createStoredEntries(queueList);
var storedQuarantine = createStoredEntries(quarantineList);
var lists2 = null;
var changes = createChannel("outbox");
var subscribe = changes.subscribe;
function loadLists() {
  lists2 ??= readLists();
  return lists2;
}
function getLists() {
  try {
    return loadLists();
  } catch (error) {
    console.warn("outbox: the lists can not be read", error);
    return { queue: [], quarantine: [] };
  }
}
function store({ queue, quarantine }) {
  const removals = [storedQueue.store(queue), storedQuarantine.store(quarantine)];
  for (const remove of removals) remove();
}
function readLists() {
  const queue = storedQueue.load();
  const quarantine = storedQuarantine.load();
  const legacy = getStringSync(OUTBOX_LEGACY_KEY);
  const { sales, isWhole: isWhole3 } = firstVersionSales(legacy ?? "[]");
  const unreadable = [...queue.unreadable, ...quarantine.unreadable].map(({ text }) => text);
  if (!isWhole3) unreadable.push(legacy);
  const found = withoutDoubles({
    queue: [...queue.entries, ...queue.unreadable.flatMap(salvaged), ...sales],
    quarantine: [...quarantine.entries, ...quarantine.unreadable.flatMap(salvaged)].map(withParkedAt)
  });
  try {
    if (unreadable.length > 0) setAside(unreadable);
    store(found);
    storedQueue.removeItems(queue.unreadable);
    storedQuarantine.removeItems(quarantine.unreadable);
    if (legacy !== null) deleteSync(OUTBOX_LEGACY_KEY);
  } catch (error) {
    console.warn("outbox: the lists could not be tidied", error);
  }
  return found;
}
var salvaged = ({ text }) => salvageRecords(text, isEntry);
function withoutDoubles({ queue, quarantine }) {
  const seen = /* @__PURE__ */ new Set();
  const isFirst = (entry) => {
    const key = entryKey(entry);
    if (seen.has(key)) return false;
    seen.add(key);
    return true;
  };
  return { queue: queue.filter(isFirst), quarantine: quarantine.filter(isFirst) };
}
var withParkedAt = (entry) => entry.parkedAt ? entry : { ...entry, parkedAt: (/* @__PURE__ */ new Date()).toISOString() };

// apps/cashier/api/outbox/queue/queueOrder.ts
function byQueueOrder(a, b) {
  if (a.queueSeq !== void 0 && b.queueSeq !== void 0) return a.queueSeq - b.queueSeq;
  if (a.queueSeq !== void 0) return 1;
  if (b.queueSeq !== void 0) return -1;
  const [first, second] = [Date.parse(a.enqueuedAt), Date.parse(b.enqueuedAt)];
  if (Number.isNaN(first) || Number.isNaN(second))
    return Number(Number.isNaN(first)) - Number(Number.isNaN(second));
  return first - second;
}

// apps/cashier/api/tables/tables.ts
var cache2 = createScopedFileCache({ name: "tables", field: "tables", scopeKey: "outletId" });
var changes2 = createChannel("tables");
var subscribeTables = changes2.subscribe;
var peekCachedTables = cache2.peek;
var loadCachedTables = cache2.load;
var saveCachedTables = cache2.save;
var clearTablesCache = cache2.clear;
var subscribeTablesCache = cache2.subscribe;

// packages/domain/src/bill/divide.ts
var sum = (amount, weights) => {
  const whole = addAmounts(weights);
  const shares = weights.slice(0, -1).map((weight) => whole ? mulDivFloor(amount, weight, whole) : 0);
  return [...shares, amount - addAmounts(shares)];
};
var each = (value, weights) => weights.map(() => value);
var own = each;
var stays = (value, weights) => weights.map((_, at) => at === weights.length - 1 ? value : void 0);
var dealt = (entries, weights) => {
  let dealtOut = 0;
  return sum(entries.length, weights).map((count2 = 0) => {
    dealtOut += count2;
    return entries.slice(dealtOut - count2, dealtOut);
  });
};
function divide(row, rules, weights) {
  const parts = weights.map(() => ({}));
  for (const name of Object.keys(row)) {
    const value = row[name];
    const isEmpty = value === void 0 || value === null;
    const rule = isEmpty ? each : rules[name] ?? each;
    rule(value, weights).forEach((share3, at) => {
      parts[at][name] = share3;
    });
  }
  return parts;
}

// packages/domain/src/money/splitEvenly.ts
function splitEvenly(amount, parts) {
  const part = Math.floor(amount / parts);
  return Array.from({ length: parts }, (_, index) => index < parts - 1 ? part : amount - part * index);
}

// packages/domain/src/money/cutParts.ts
var SplitShareError = class extends Error {
  constructor(code) {
    super(code);
    this.code = code;
  }
  code;
  name = "SplitShareError";
};
function cutParts(money, unitPrice, parts) {
  if (!Number.isInteger(parts) || parts < 2 || parts > MICROS_PER_UNIT) {
    throw new SplitShareError("split_parts_invalid");
  }
  const quantities = splitEvenly(MICROS_PER_UNIT, parts);
  return splitEvenly(money, parts).map((partMoney, index) => {
    const micros2 = quantities[index];
    const lowest = lowestPriceFor(partMoney, micros2);
    const highest = lowestPriceFor(partMoney + 1, micros2) - 1;
    return {
      money: partMoney,
      quantity: (micros2 / MICROS_PER_UNIT).toFixed(6),
      unitPrice: Math.min(Math.max(unitPrice, lowest), highest)
    };
  });
}
function lowestPriceFor(money, micros2) {
  const { quotient, remainder: remainder2 } = mulDivRemainder(2 * money - 1, MICROS_PER_UNIT / 2, micros2);
  return remainder2 > 0 ? quotient + 1 : quotient;
}

// packages/domain/src/rental/bill/partOfTime.ts
var MINUTES = ["billedMinutes", "prepaidMinutes", "packageMinutes", "overtimeMinutes"];
var partOfTime = (detail, weights) => {
  const fields = Object.entries(detail).map(([name, value]) => {
    const isShared = MINUTES.includes(name) && typeof value === "number";
    return [name, isShared ? sum(value, weights) : weights.map(() => value)];
  });
  return weights.map((_, at) => Object.fromEntries(fields.map(([name, shares]) => [name, shares[at]])));
};

// apps/cashier/api/bills/divideLine.ts
var RULES = {
  id: own,
  local_id: own,
  quantity: own,
  unit_price: own,
  line_total: own,
  parent_order_item_id: own,
  cut_parts: own,
  line_subtotal: sum,
  line_discount_gross_minor: sum,
  split_discount_share: sum,
  line_add_on_minor: stays,
  tax_amount_fixed: sum,
  time_service_minor: sum,
  rental_detail: partOfTime,
  pieces: sum,
  serial_nos: dealt,
  measured_grams: sum,
  charged_grams: sum,
  bag_grams: dealt,
  item_id: each,
  item_variant_id: each,
  name: each,
  name_localized: each,
  variant_name_localized: each,
  weight_unit_label: each,
  modifiers: each,
  modifier_ids: each,
  modifier_quantities: each,
  note: each,
  allergy: each,
  kitchen_state: each,
  kitchen_station: each,
  course_no: each,
  batch_id: each,
  batch_sent_at: each,
  ordered_at: each,
  line_discount_preset_id: each,
  line_discount_reason: each,
  is_open_item: each,
  open_apply_ppn: each,
  open_apply_pb1: each,
  open_tax_inclusive: each,
  open_category_id: each,
  open_revenue_class: each,
  staff: each,
  booking_line_id: each,
  bundle_slot_id: each,
  line_kind: each,
  rental_session_id: each,
  tax_code_fixed: each,
  tax_rate_fixed: each,
  rental_stop_reverted: each,
  rental_discount_approved_by_user_id: each,
  rental_discount_preset_id: each,
  rental_discount_promo_id: each,
  rental_fine: each
};
function takeUnits(line, units, local_id) {
  const quantity = Number((Number(line.quantity) - units).toFixed(6));
  const weights = [units, quantity].map((each2) => Math.round(each2 * MICROS_PER_UNIT));
  const [taken3, left] = divide(line, RULES, weights);
  const withQuantity = (part, count2) => ({
    ...part,
    quantity: `${count2}`,
    line_total: lineGrossMinor(line.unit_price, count2) + (part.line_add_on_minor ?? 0)
  });
  return [{ ...withQuantity(taken3, units), id: "", local_id }, withQuantity(left, quantity)];
}
function cutUnit(unit, count2, local_id) {
  const pieces = cutParts(unit.line_total, unit.unit_price, count2);
  const lines = divide(
    unit,
    RULES,
    pieces.map(() => 1)
  );
  return pieces.map(({ quantity, unitPrice, money }, at) => ({
    ...lines[at],
    id: "",
    local_id: `${local_id} ${at}`,
    quantity,
    unit_price: unitPrice,
    line_total: money,
    line_add_on_minor: void 0,
    cut_parts: count2
  }));
}
function partOfAdjust(adjust, weights, local_id) {
  const [taken3, left] = divide(adjust, RULES, weights).map((part) => ({
    ...part,
    unit_price: part.line_subtotal,
    line_total: part.line_subtotal
  }));
  return [{ ...taken3, id: "", local_id }, left];
}

// packages/domain/src/promo/presetDiscount.ts
function computePresetDiscount(preset, base) {
  const value = Number(preset.value);
  if (!(base > 0 && value > 0 && Number.isFinite(value))) return 0;
  if (preset.kind !== "percent") return Math.min(Math.floor(value), base);
  if (value > 100) return 0;
  const amount = Math.floor(base * Math.round(value * 100) / 1e4);
  return Math.min(amount, preset.max_discount_minor || base, base);
}

// packages/domain/src/bill/discountShares.ts
function discountShares(lines, { amount, rule }) {
  const weights = lines.map((line) => {
    const gross = lineGross(line);
    return isFixedCartLine(line) ? 0 : Math.max(0, gross - lineDiscountGross(line, gross));
  });
  const base = addAmounts(weights);
  return largestRemainder(clampDiscount(rule ? computePresetDiscount(rule, base) : amount, base), weights);
}

// apps/cashier/api/bills/billDiscount.ts
var standingOn = ({ lines }) => lines.filter(({ kitchen_state }) => kitchen_state !== "cancelled");
var factsOf = (line) => ({
  id: line.id || line.local_id || line.batch_id,
  itemId: line.item_id,
  orderedAt: line.ordered_at ?? line.batch_sent_at,
  isOpenItem: line.is_open_item,
  qty: line.cut_parts ? 1 : Number(line.quantity),
  price: line.cut_parts ? line.line_total : line.unit_price,
  lineAddOn: line.line_add_on_minor,
  lineDiscount: line.line_discount_gross_minor,
  lineKind: line.line_kind,
  rentalFine: line.rental_fine,
  ...line.weight_unit_label && { qtyUnitLabel: line.weight_unit_label },
  ...line.parent_order_item_id && { parentServerLineId: line.parent_order_item_id }
});
function discountByLine(tab) {
  const { manual_discount_gross_minor: amount = 0, manual_discount_rule: rule } = tab;
  const standing = standingOn(tab);
  const shares = discountShares(standing.map(factsOf), { amount, rule });
  return new Map(standing.map((line, at) => [line, shares[at]]));
}
var discountOf = (tab) => tab.manual_discount_gross_minor ? addAmounts([...discountByLine(tab).values()]) : 0;

// packages/domain/src/bill/lineTaxBreakdown.ts
var rateBp = (rule) => Math.round(rule.rate * 1e4);
function lineTaxBreakdown(line) {
  const { rules, fixedTax, grossLine, lineBase, appliesSC } = line;
  const rateOf2 = (code) => {
    const rule = rules.findLast((each2) => each2.tax_code === code);
    return rule ? rateBp(rule) : 0;
  };
  const rates = {
    pb1Bp: rateOf2("PB1"),
    ppnBp: fixedTax ? 0 : rateOf2("PPN"),
    phBp: fixedTax ? 0 : rateOf2("PAJAK_HIBURAN")
  };
  const perCode = /* @__PURE__ */ new Map();
  const add = (code, amount) => perCode.set(code, (perCode.get(code) ?? 0) + amount);
  if (line.inclusive && !fixedTax) {
    const combined = rules.reduce((sum2, rule) => sum2 + rateBp(rule), 0);
    const { base, tax: tax2 } = extractInclusiveTax(lineBase, combined, "half_up");
    let rest = tax2;
    rules.forEach((rule, at) => {
      const isLast = at === rules.length - 1;
      const part = isLast ? rest : combined ? Math.round(tax2 * rateBp(rule) / combined) : 0;
      rest -= part;
      add(rule.tax_code, part);
    });
    const netPre = extractInclusiveTax(grossLine, combined, "half_up").base;
    return {
      netPre,
      netBase: base,
      goodsLine: base + tax2,
      appliesSC,
      perCode,
      ...rates,
      onTop: false,
      included: true
    };
  }
  if (fixedTax) add(fixedTax.code, fixedTax.amount);
  else
    for (const rule of rules)
      add(rule.tax_code, applyPercentBp(lineBase + (line.fixedService ?? 0), rateBp(rule), "half_up"));
  const tax = [...perCode.values()].reduce((sum2, amount) => sum2 + amount, 0);
  return {
    netPre: grossLine,
    netBase: lineBase,
    goodsLine: lineBase + tax,
    appliesSC,
    perCode,
    ...rates,
    onTop: tax !== 0,
    included: false
  };
}

// packages/domain/src/promo/bill/storedPromotion.ts
var hasUsageLimit = (promotion) => (promotion.usage_limit_total ?? 0) > 0 || (promotion.usage_limit_per_customer ?? 0) > 0;
function enginePromotion(promotion, couponSatisfied = false) {
  return {
    id: promotion.id,
    kind: promotion.kind,
    scope: promotion.scope,
    value: promotion.value,
    conditions: conditionsOf(promotion),
    validFrom: promotion.valid_from,
    validTo: promotion.valid_to,
    requiresMember: promotion.requires_member,
    requiresCoupon: promotion.requires_coupon_code,
    couponSatisfied: promotion.requires_coupon_code && couponSatisfied,
    hasCap: hasUsageLimit(promotion),
    capExhausted: promotion.cap_exhausted,
    createdAt: promotion.created_at,
    isExclusive: promotion.is_exclusive,
    archived: promotion.archived_at !== null
  };
}
function conditionsOf({ conditions, order_types }) {
  const stored4 = recordOf(conditions) ?? {};
  const methods = stored4["payment_method"];
  return {
    ...stored4,
    ...order_types.length > 0 && { order_types },
    ...Array.isArray(methods) && { payment_method: methods.map(enginePaymentMethod) }
  };
}
var enginePaymentMethod = (method) => typeof method === "string" && method.startsWith("qris") ? "qris" : method;

// packages/domain/src/promo/bill/promotionsOfBill.ts
var promoLines = (lines, context, at) => lines.map((line) => {
  const listed = lineGross(line);
  const gross = listed - lineDiscountGross(line, listed);
  const taxBp = context.inclusiveForLine(line) ? (context.rulesForLine(line) ?? []).reduce((sum2, rule) => sum2 + rateBp(rule), 0) : 0;
  const qty = line.qty || 1;
  return {
    id: line.id,
    itemId: line.isOpenItem || isPaketComponent(line) ? "" : line.itemId ?? "",
    variantId: "",
    categoryId: "",
    qty: line.qty,
    weighed: Boolean(line.qtyUnitLabel),
    fixed: isFixedCartLine(line),
    unitGross: Math.floor(gross / qty),
    listUnitGross: line.price,
    lineGross: gross,
    lineNet: taxBp ? extractInclusiveTax(gross, taxBp, "half_up").base : gross,
    ...taxBp > 0 && { taxBp },
    orderedAt: line.orderedAt ?? at
  };
});
function promotionsOfBill(lines, given, ctx) {
  const result2 = evaluatePromotions({
    lines,
    promotions: given.map(({ promotion, couponSatisfied }) => enginePromotion(promotion, couponSatisfied)),
    selectedIds: given.map(({ promotion }) => promotion.id),
    ctx
  });
  const byLine = /* @__PURE__ */ new Map();
  for (const { lineId, discountGross } of result2.units)
    byLine.set(lineId, (byLine.get(lineId) ?? 0) + discountGross);
  return { result: result2, byLine };
}
function promoClock(outlet) {
  const { utcOffsetMin, cutoffSeconds } = outletClock(outlet);
  return { utcOffsetMin, dayCutoffMin: Math.floor(cutoffSeconds / 60) };
}
function decidingMethod(given, methods) {
  const plain2 = methods.map((method) => enginePaymentMethod(method));
  const lists3 = given.map(({ promotion }) => readConditions(enginePromotion(promotion).conditions).paymentMethods).filter((allowed) => allowed.length > 0);
  return plain2.find((method) => lists3.some((allowed) => !allowed.includes(method))) ?? plain2[0] ?? null;
}

// apps/cashier/api/bills/tabsSplit.ts
function withGuestPaid(tab, split, amount) {
  const { split_event_ids: known = [], split_paid_count: count2 = 0, split_paid_total_minor: paid = 0 } = tab;
  if (known.includes(split.client_event_id)) return tab;
  const { taken: taken3, left } = takeOff(tab, split.lines, split.client_event_id);
  return {
    ...left,
    paid_apart: [...tab.paid_apart ?? [], ...taken3],
    bill_check_total_minor: null,
    split_event_ids: [...known, split.client_event_id],
    split_paid_count: count2 + 1,
    split_paid_total_minor: paid + amount
  };
}
function takeOff(tab, wanted, event) {
  const isShared = tab.split_locked === true;
  const taken3 = [];
  let lines = isShared ? tab.lines : withShares(tab);
  for (const want of wanted) {
    const line = lines.find(({ id }) => id === want.order_item_id);
    if (!line) continue;
    const before2 = timeBeside(lines, line);
    const [own2, rest] = takeOfLine(line, want, event);
    taken3.push(...own2);
    const left = rest.reduce((sum2, { quantity }) => sum2 + Number(quantity), 0) / Number(line.quantity);
    lines = lines.flatMap((each2) => {
      if (each2 === line) return rest;
      if (each2.parent_order_item_id !== line.id) return each2;
      return left > 0 ? { ...each2, quantity: `${Number((Number(each2.quantity) * left).toFixed(6))}` } : [];
    });
    if (before2 === 0) continue;
    const after = timeBeside(lines, line);
    lines = lines.flatMap((each2) => {
      if (each2.line_kind !== "time_adjust" || !isOfGame(each2, line)) return each2;
      const [gone, stays2] = partOfAdjust(each2, [before2 - after, after], `${event} ${each2.id}`);
      taken3.push(after === 0 ? each2 : gone);
      return after === 0 ? [] : stays2;
    });
  }
  const reduced = addAmounts(taken3.map(({ split_discount_share = 0 }) => split_discount_share));
  const { manual_discount_gross_minor: amount = 0, manual_discount_rule: rule } = tab;
  return {
    taken: taken3,
    left: {
      ...tab,
      lines: isShared ? lines : lines.map((line) => ({ ...line, split_discount_share: void 0 })),
      // A percentage stays one until somebody has paid with it.
      ...reduced > 0 && {
        manual_discount_gross_minor: (rule ? discountOf(tab) : amount) - reduced,
        manual_discount_rule: void 0
      }
    }
  };
}
function withShares(tab) {
  if (!tab.manual_discount_gross_minor) return tab.lines;
  const shares = discountByLine(tab);
  return tab.lines.map((line) => ({ ...line, split_discount_share: shares.get(line) }));
}
function takeOfLine(line, { units, cut_parts, parts = 1 }, event) {
  const quantity = Number(line.quantity);
  const name = `${event} ${line.id}`;
  if (!cut_parts) {
    if (units <= 0 || units >= quantity) return [[line], []];
    const [taken3, left] = takeUnits(line, units, name);
    return [[taken3], [left]];
  }
  const [unit, rest] = quantity > 1 ? takeUnits(line, 1, name) : [line, void 0];
  const pieces = cutUnit(unit, cut_parts, name);
  return [pieces.slice(0, parts), [...rest ? [rest] : [], ...pieces.slice(parts)]];
}
var isOfGame = (line, { rental_session_id, tax_rate_fixed }) => line.kitchen_state !== "cancelled" && line.rental_session_id === rental_session_id && line.tax_rate_fixed === tax_rate_fixed;
function timeBeside(lines, line) {
  const isPlayed = (each2) => each2.line_kind === "time" && !each2.rental_detail?.["minimum"];
  if (!isPlayed(line)) return 0;
  return addAmounts(
    lines.filter((each2) => isPlayed(each2) && isOfGame(each2, line)).map((each2) => each2.line_total)
  );
}

// apps/cashier/api/bills/tabsView.ts
var CHANGES_BILLS = [
  "openTab",
  "addLines",
  "closeAndPay",
  "moveTable",
  "orderAbsorb",
  "attachTabCustomer",
  "setTabGuestCount",
  "setTabReductions",
  "partialPayment",
  "kitchenState",
  "cancelSentLine",
  "splitCancel",
  "voidOrder",
  "rentalStart",
  "bookingArrive",
  "rentalEvent",
  "rentalStop",
  "rentalTicket",
  "rentalOvertime"
];
var changesBills = ({ kind }) => CHANGES_BILLS.includes(kind);

// apps/cashier/api/bills/tabsCache.ts
var cache3 = createScopedFileCache({
  name: "open-bills",
  field: "tabs",
  scopeKey: "outletId",
  clearsUnseen: true
});
var taken = [];
var count = 0;
var news = createChannel("open bills");
function keepTaken(write) {
  count += 1;
  taken = [...taken, { ...write, number: count }];
}
subscribeAcked((clientEventId) => {
  const entry = getLists().queue.find((queued) => queued.clientEventId === clientEventId);
  if (entry && changesBills(entry)) keepTaken({ entry });
});
onCacheWipe(() => {
  taken = [];
});
var loadActiveTabs = cache3.load;

// apps/cashier/platform/storage/deviceKey.ts
function createDeviceKey(name) {
  let known = null;
  return () => {
    known ??= loadOrMake(name).catch((error) => {
      known = null;
      throw error;
    });
    return known;
  };
}
async function loadOrMake(name) {
  if (!secureStore.sealed) throw new Error("device key: no safe place for it");
  const stored4 = await secureStore.get(name);
  if (stored4) return stored4;
  const made = btoa(String.fromCharCode(...secureRandomBytes(32)));
  await secureStore.set(name, made);
  if (await secureStore.get(name) !== made) throw new Error("device key: it was not kept");
  return made;
}

// apps/cashier/api/outbox/queue/seal.ts
var sealKey2 = createDeviceKey(OUTBOX_SEAL_KEY);

// apps/cashier/api/write/takenWrites.ts
var taken2 = createChannel("taken writes");
var subscribeTakenWrites = taken2.subscribe;

// apps/cashier/api/payment/qrisToReturn.ts
var news2 = createChannel("qris to return");
var onQrisToReturn = news2.subscribe;

// apps/cashier/api/outbox/steps/closeAndPay.ts
var closedNews = createChannel("closed bills");
var subscribeClosed = closedNews.subscribe;

// apps/cashier/api/outbox/queue/queuedView.ts
function holdOf(entry) {
  switch (entry.kind) {
    case "closeAndPay":
      return { kind: "close", orderId: entry.localOrderId, tableId: entry.paidTableId };
    case "orderAbsorb": {
      const { sourceOrderId, fromTableId, toTableId } = entry;
      return { kind: "merge", sourceOrderId, fromTableId, toTableId };
    }
    case "moveTable": {
      const { localOrderId: orderId, fromTableId, newTableId: toTableId, newTableCode: toTableCode } = entry;
      return { kind: "move", orderId, fromTableId, toTableId, toTableCode };
    }
    case "reservationSeat":
      return { kind: "seat", reservationId: entry.reservationId, tableId: entry.tableId };
    case "rentalStart":
    case "bookingArrive": {
      const { reservationId, tableId, sessionId } = entry;
      return reservationId ? { kind: "rentalStart", reservationId, tableId, sessionId } : null;
    }
    case "rentalEvent": {
      const { sessionId, body } = entry;
      if (body.type === "undo") return { kind: "rentalUndo", sessionId };
      if (body.type !== "move") return null;
      return { kind: "rentalMove", sessionId, toTableId: String(body.target_table_id) };
    }
    default:
      return null;
  }
}
function fromQueue(derive) {
  let known = null;
  return () => {
    const { queue } = getLists();
    if (known?.queue !== queue) known = { queue, value: derive(queue) };
    return known.value;
  };
}
var queuedHoldsNow = fromQueue(
  (queue) => [...queue].sort(byQueueOrder).flatMap((entry) => holdOf(entry) ?? [])
);
var isTabPayment = (entry) => entry.kind === "partialPayment";
var paymentOf = ({ clientEventId, orderId, amountMinor }) => ({
  clientEventId,
  orderId,
  amountMinor
});
var queuedTabPaymentsNow = fromQueue(
  (queue) => queue.filter(isTabPayment).map(paymentOf)
);

// apps/cashier/api/booking/reservations.ts
var cache4 = createScopedFileCache({
  name: "reservations",
  scopeKey: "outletId",
  field: "reservations",
  clearsUnseen: true
});
var loadCachedReservations = cache4.load;
var subscribeReservations = cache4.subscribe;

// apps/cashier/api/rental/rentalConfigChange.ts
var changes3 = createChannel("rental config");
var subscribeRentalConfigChange = changes3.subscribe;

// apps/cashier/api/service/queueRefusal.ts
var calledElsewhere = createChannel("calls of the queue");
var onCalledElsewhere = calledElsewhere.subscribe;
var noteCalledElsewhere = calledElsewhere.emit;

// apps/cashier/api/team/notAppliedStaffWrites.ts
var notApplied = createStore(/* @__PURE__ */ new Map());

// apps/cashier/api/outbox/drain.ts
var ended = createChannel("outbox drain");
var subscribeDrainEnd = ended.subscribe;

// apps/cashier/api/write/refusal.ts
var PASSING_CONFLICTS = ["no_open_shift_to_settle", "duplicate_request"];
function isRefusal(error) {
  if (!isTransient(error)) return true;
  const code = apiErrorCode(error);
  return errorStatus(error) === 409 && !isNotFromApi(error) && code !== null && !PASSING_CONFLICTS.includes(code);
}

// apps/cashier/api/write/writeRecords.ts
var list = createListStore(fastStore, WRITE_RECORDS_KEY, () => {
});

// apps/cashier/cart/followDiscount.ts
var discountBaseOf = (order) => order.reduce((sum2, line) => {
  const gross = lineGross(line);
  return isFixedCartLine(line) ? sum2 : sum2 + Math.max(0, gross - lineDiscountGross(line, gross));
}, 0);

// packages/domain/src/rental/bill/fixedRate.ts
function percentOfFixedRate(rate) {
  const fraction = Number(rate);
  return rate === void 0 || !Number.isFinite(fraction) ? void 0 : String(Math.round(fraction * 1e4) / 100);
}

// packages/domain/src/rental/bill/timeLineLabel.ts
var WORDS = {
  "en-US": { rent: "Rental", hours: "h", minutes: "min", paid: "prepaid" },
  "zh-CN": { rent: "\u79DF\u7528", hours: "\u5C0F\u65F6", minutes: "\u5206\u949F", paid: "\u9884\u4ED8" }
};
function rentalLabelNames(label) {
  const [, name = label, paid] = /^(.*?)(?: \((.+) prabayar\))?$/.exec(label) ?? [];
  const others = Object.entries(WORDS).map(([locale, words]) => {
    const time = paid?.replace("jam", words.hours).replace("menit", words.minutes);
    return [locale, name.replace(/^Sewa /, `${words.rent} `) + (time ? ` (${time} ${words.paid})` : "")];
  });
  return { "id-ID": label, ...Object.fromEntries(others) };
}

// packages/domain/src/service/lineClass.ts
var typedLineClass = ({ open_revenue_class, kursus }) => kursus?.line === "late_fee" ? "biaya_lain" : open_revenue_class ?? "service";
function lineClassOf(item) {
  if (item.kind === "paket" || item.kind === "member") return item.kind;
  if (item.staff_mode === "none") return "biaya_lain";
  const revenue = item.revenue_class ?? item.revenue_class_resolved;
  const isWork = revenue ? revenue === "service" : item.kind === "service";
  return isWork ? "service" : "goods";
}

// packages/domain/src/stock/dualUnit.ts
var piecesText = (dual, pieces) => dual && pieces ? `${formatNumber(pieces)} ${dual.label}` : "";

// apps/cashier/api/outlet/typeSetups.ts
var import_react7 = __toESM(require_react());
var isTypeSetups = (value) => Array.isArray(value?.types);
var cache5 = createFileCache({
  name: "type-setups",
  field: "setups",
  isPayload: isTypeSetups
});
var loadTypeSetups = cache5.load;
var subscribeTypeSetups = cache5.subscribe;

// apps/cashier/order/tillKind.ts
var CAFE = {
  orderTypes: ["dinein", "takeaway", "delivery"],
  keepsType: true,
  hasRounds: true,
  takesTips: true,
  needsAddress: false,
  hasLowTiles: false,
  capsStock: false,
  scans: false,
  hasPeople: false
};
var SHOP = {
  orderTypes: ["retail", "wholesale", "delivery"],
  keepsType: false,
  hasRounds: false,
  takesTips: false,
  needsAddress: true,
  hasLowTiles: true,
  capsStock: true,
  scans: true,
  hasPeople: false
};
var SERVICE = { ...SHOP, orderTypes: ["retail"], takesTips: true, hasPeople: true };
var KINDS = { fnb: CAFE, retail: SHOP, service: SERVICE };
var tillKindFor = (vertical) => matchVertical(vertical ?? "fnb", KINDS);
var getTillKind = () => tillKindFor(getTillOutlet()?.vertical);

// apps/cashier/order/weighedUnitOf.ts
var weighedUnitOf = (item) => item?.kind === "weight" ? item.weight_unit_label?.trim() || "gram" : void 0;

// apps/cashier/order/projectTabLines.ts
var projectActiveTabLines = (bill, locale, itemsById) => bill.lines.filter((line) => !isCancelled(line)).map((line) => cartLineOf(line, locale, itemsById?.get(line.item_id)));
var isCancelled = ({ kitchen_state }) => kitchen_state === "cancelled";
function cartLineOf(line, locale, item) {
  const piece = line.cut_parts && `1/${line.cut_parts}`;
  const variant = item?.sole_variant_id ? "" : sizeOf(line.variant_name_localized, locale);
  const counted = piecesText(item?.dual_unit, line.pieces);
  const size = [[variant, counted].filter(Boolean).join(" \xB7 "), piece].filter(Boolean).join(" ");
  const names = line.line_kind === "time" ? rentalLabelNames(line.name) : line.name_localized;
  const name = item && pickName(item, locale) || pickLocalized(names, locale, line.name);
  const quantities = line.modifier_quantities;
  const weighed = line.weight_unit_label ?? weighedUnitOf(item);
  return {
    // The server's, which stays when another line is cancelled. A round that still waits has only the till's own.
    id: line.id || line.local_id || line.batch_id,
    ...line.id && { serverLineId: line.id },
    name: size ? `${name} \u2014 ${size}` : name,
    nameLocalized: names,
    itemId: line.item_id,
    itemVariantId: line.item_variant_id ?? void 0,
    ...size && { variantLabel: size },
    qty: piece ? 1 : Number(line.quantity),
    price: piece ? line.line_total : line.unit_price,
    lineAddOn: line.line_add_on_minor,
    ...line.line_discount_gross_minor && {
      lineDiscount: line.line_discount_gross_minor,
      lineDiscountPresetId: line.line_discount_preset_id,
      lineDiscountReason: line.line_discount_reason
    },
    modifiers: line.modifiers,
    modifierIds: line.modifier_ids,
    ...quantities && {
      modifierQuantities: Object.fromEntries(
        (line.modifier_ids ?? []).map((id, at) => [id, quantities[at] ?? 1])
      )
    },
    note: line.note,
    allergy: line.allergy,
    ...weighed && { qtyUnitLabel: weighed },
    ...item?.dual_unit && { pieceLabel: item.dual_unit.label },
    pieces: line.pieces,
    serialNos: line.serial_nos,
    ...openLineFromServer(line),
    ...serviceLineFromServer(line, item),
    ...timeLineFromServer(line),
    ...line.parent_order_item_id && { parentServerLineId: line.parent_order_item_id },
    bundleSlotId: line.bundle_slot_id,
    kitchenState: line.kitchen_state,
    batchId: line.batch_id,
    batchSentAt: line.batch_sent_at,
    orderedAt: line.ordered_at ?? line.batch_sent_at,
    serverCourseNo: line.course_no
  };
}
function serviceLineFromServer(line, item) {
  const { staff, measured_grams: measuredGrams, bag_grams: bags } = line;
  const { hasPeople } = getTillKind();
  const minChargeGrams = item?.min_charge_grams ?? 0;
  const chargedGrams = line.charged_grams ?? Math.max(measuredGrams ?? 0, minChargeGrams);
  return {
    ...staff && { people: staff.map(({ staff_id, name, kind }) => ({ staffId: staff_id, name, kind })) },
    ...hasPeople && { cls: item ? lineClassOf(item) : typedLineClass(line) },
    ...line.booking_line_id && { bookingLineId: line.booking_line_id },
    ...measuredGrams && {
      weighed: {
        measuredGrams,
        chargedGrams,
        minChargeGrams,
        minScope: item?.min_charge_scope ?? "nota",
        pricePerKg: Math.round(line.unit_price * 1e3 / chargedGrams),
        ...bags && { bags }
      }
    }
  };
}
var openLineFromServer = (line) => line.is_open_item ? {
  isOpenItem: true,
  openApplyPpn: line.open_apply_ppn,
  openApplyPb1: line.open_apply_pb1,
  openTaxInclusive: line.open_tax_inclusive,
  openCategoryId: line.open_category_id
} : {};
function timeLineFromServer(line) {
  if (line.line_kind === "item") return line.rental_fine ? { rentalFine: true } : {};
  return {
    lineKind: line.line_kind,
    rentalSessionId: line.rental_session_id,
    rentalDetail: line.rental_detail,
    rentalStopReverted: line.rental_stop_reverted,
    rentalDiscountApprovedBy: line.rental_discount_approved_by_user_id,
    rentalDiscountPresetId: line.rental_discount_preset_id,
    rentalDiscountPromoId: line.rental_discount_promo_id,
    taxCodeFixed: line.tax_code_fixed,
    taxRateFixed: percentOfFixedRate(line.tax_rate_fixed),
    taxAmountFixed: line.tax_amount_fixed,
    timeServiceMinor: line.time_service_minor
  };
}
var sizeOf = (names, locale) => pickLocalized(names, locale, "").trim();
function storedTabManualDiscount(bill) {
  const amount = bill.manual_discount_gross_minor ?? 0;
  const reason = bill.manual_discount_reason?.trim() ?? "";
  return amount > 0 && reason ? { amount, reason } : null;
}

// apps/cashier/submit/cartOfTab.ts
function cartOfTab(tab, locale, itemsById) {
  const order = projectActiveTabLines(tab, locale, itemsById);
  const { table_id, table_code = "", customer_id, customer_name = "" } = tab;
  const platform = isSalesPlatform(tab.sales_platform) ? tab.sales_platform : null;
  return {
    order,
    baseline: order.length,
    orderId: tab.id,
    orderNumber: tab.order_number,
    paidToDate: Math.max(0, tab.paid_to_date_minor),
    paidAhead: tab.paid_ahead ?? null,
    qrisArrived: tab.qris_arrived_minor ?? 0,
    orderType: phoneOrderTypeForFulfillment(tab.fulfillment_type),
    platform,
    platformOrder: platform ? {
      digits: platformRefDigits(platform, tab.platform_order_ref),
      appTotal: tab.platform_app_total_minor ?? null
    } : NO_PLATFORM_ORDER,
    table: table_id ? { id: table_id, code: table_code } : null,
    guests: tab.guest_count ?? 0,
    customer: customer_id ? { id: customer_id, name: customer_name } : null,
    customerName: customer_id ? "" : customer_name,
    delivery: storedDelivery(tab),
    tip: tab.tip_amount ?? 0,
    ...reductionsOfTab(tab, order)
  };
}
var reductionsOfTab = (tab, order) => ({
  discount: discountOfTab(tab, order),
  promotions: promotionsOfTab(tab),
  approval: approvalOfTab(tab)
});
function discountOfTab(tab, order) {
  const { manual_discount_preset_id: presetId, manual_discount_rule: rule } = tab;
  const stored4 = storedTabManualDiscount(tab);
  return stored4 && {
    ...stored4,
    ...rule && order && { amount: computePresetDiscount(rule, discountBaseOf(order)) },
    ...presetId && { presetId },
    ...rule && { rule }
  };
}
function approvalOfTab({ discount_approval: given }) {
  if (!given) return void 0;
  const { discount_approval_id: id, approver_user_id: approverId, amount, base, is_sum } = given;
  return { ...id && { id }, approverId, amount, base, ...is_sum && { isSum: true } };
}
var promotionsOfTab = ({ declared_promotions: declared = [] }) => declared.flatMap(
  ({ promotion_id: id, definition, coupon, may_change }) => definition ? { id, definition, ...may_change ? coupon && { hasCoupon: true } : { isHeld: true } } : []
);

// apps/cashier/submit/reductions.ts
function reductionsOf({ discount, promotions, approval }) {
  return {
    reductions: {
      ...discount && {
        discount: {
          amount: discount.amount,
          reason: discount.reason,
          ...discount.presetId && { preset_id: discount.presetId },
          ...discount.rule && { rule: discount.rule }
        }
      },
      promotions: promotions.map(({ id, couponCode }) => ({
        promotion_id: id,
        ...couponCode && { coupon_code: couponCode }
      })),
      ...approval?.id && { discount_approval_id: approval.id }
    },
    shown: {
      declared_promotions: promotions.map(({ id, definition, couponCode, hasCoupon, isHeld }) => ({
        promotion_id: id,
        definition,
        ...(couponCode || hasCoupon) && { coupon: true },
        ...!isHeld && { may_change: true }
      })),
      ...approval && {
        discount_approval: {
          discount_approval_id: approval.id,
          approver_user_id: approval.approverId,
          amount: approval.amount,
          base: approval.base,
          is_sum: approval.isSum
        }
      }
    }
  };
}

// apps/cashier/api/cache/keyedCache.ts
var isRecord = (value) => typeof value === "object" && value !== null && !Array.isArray(value);
function createKeyedCache({
  name,
  maxAgeMs,
  maxEntries = Number.POSITIVE_INFINITY,
  groupOf: groupOf2 = () => ""
}) {
  const file = createFileCache({ name, field: "entries", isPayload: isRecord });
  const isFresh = ({ savedAt }) => Date.now() - savedAt <= maxAgeMs;
  return {
    hydrate: file.load,
    clear: file.clear,
    get(key) {
      const entry = file.peek()?.[key];
      return entry && isFresh(entry) ? entry : void 0;
    },
    /** In memory at once; nobody needs to wait for the file. */
    set(key, data) {
      const { [key]: _former, ...others } = file.peek() ?? {};
      const newestFirst = Object.entries(others).filter(([, entry]) => isFresh(entry)).sort(([, a], [, b]) => b.savedAt - a.savedAt);
      const counts = /* @__PURE__ */ new Map([[groupOf2(key), 1]]);
      const kept3 = newestFirst.filter(([other]) => {
        const count2 = (counts.get(groupOf2(other)) ?? 0) + 1;
        counts.set(groupOf2(other), count2);
        return count2 <= maxEntries;
      });
      return file.save(Object.fromEntries([[key, { savedAt: Date.now(), data }], ...kept3]));
    },
    async remove(key) {
      const { [key]: former, ...others } = file.peek() ?? {};
      if (former) await file.save(others);
    },
    async removeGroup(group) {
      const entries = Object.entries(file.peek() ?? {});
      const others = entries.filter(([key]) => groupOf2(key) !== group);
      if (others.length < entries.length) await file.save(Object.fromEntries(others));
    }
  };
}

// apps/cashier/api/customers/customersCache.ts
var cache6 = createFileCache({ name: "customers", field: "customers" });
var searches = createKeyedCache({
  name: "customers-search-cache",
  maxAgeMs: 30 * 6e4,
  maxEntries: 50
});
var loadCachedCustomers = cache6.load;
var saveCachedCustomers = cache6.save;
var clearCustomersCache = cache6.clear;
var subscribeCustomers = cache6.subscribe;
var refreshCustomersWith = cache6.refresh;
var getCachedCustomers = cache6.peek;
var loadCustomerSearches = searches.hydrate;
var clearCustomerSearchCache = searches.clear;

// apps/cashier/api/write/paymentInProgress.ts
var running = createStore(0, "device");
function acquirePayment() {
  let isHeld = true;
  running.set((count2) => count2 + 1);
  return () => {
    if (isHeld) running.set((count2) => count2 - 1);
    isHeld = false;
  };
}
async function holdPaymentWhile(step) {
  const release = acquirePayment();
  try {
    return await step();
  } finally {
    release();
  }
}

// apps/cashier/api/write/openPayments.ts
function stored3(place) {
  try {
    const kept3 = JSON.parse(getStringSync(place) ?? "[]");
    return Array.isArray(kept3) ? kept3 : [];
  } catch {
    return [];
  }
}
var changes4 = createChannel("open payments");
var subscribeOpenPayments = changes4.subscribe;
var isOf = ({ tenantId }, wanted) => wanted !== "" && (tenantId ?? wanted) === wanted;
function createOpenPayments(storageKey, subjectOf2) {
  const open = createStore(null, "device");
  let read3 = null;
  const all = () => {
    read3 ??= stored3(storageKey);
    return open.get() ?? read3;
  };
  const of = (subject) => all().find((each2) => subjectOf2(each2) === subject);
  const keep = (payments) => {
    if (payments.length > 0) setStringSync(storageKey, JSON.stringify(payments));
    else deleteSync(storageKey);
    open.set(payments);
    changes4.emit();
  };
  const forget = ({ clientEventId }) => keep(all().filter((each2) => each2.clientEventId !== clientEventId));
  return {
    subscribe: open.subscribe,
    of,
    forget,
    /** Those of a business, when somebody leaves. */
    ofBusiness: (tenantId) => all().filter((each2) => isOf(each2, tenantId)),
    forgetBusiness(tenantId) {
      if (all().some((each2) => isOf(each2, tenantId))) keep(all().filter((each2) => !isOf(each2, tenantId)));
    },
    useAll: () => useStore(open) ?? all(),
    async pay(wanted, send) {
      const before2 = of(subjectOf2(wanted));
      const payment = before2 ?? { ...wanted, tenantId: getActiveTenant() ?? void 0 };
      if (!before2) keep([...all(), payment]);
      try {
        const answer = await holdPaymentWhile(() => send(payment));
        forget(payment);
        return answer;
      } catch (error) {
        if (isRefusal(error) || !before2 && wasNotSent(error)) forget(payment);
        throw error;
      }
    }
  };
}

// apps/cashier/api/customers/memberWrites.ts
var writes = createOpenPayments(OPEN_MEMBER_WRITES_KEY, ({ customerId }) => customerId);
var subscribeMemberWrites = writes.subscribe;
var openWriteOf = writes.of;
var useOpenMemberWrites = writes.useAll;

// apps/cashier/api/customers/loyalty.ts
var WEEK_MS = 7 * 24 * 60 * 60 * 1e3;
var cache7 = createFileCache({
  name: "loyalty-cache",
  field: "program",
  isPayload: (value) => typeof value === "object",
  maxAgeMs: WEEK_MS
});
var hydrateLoyaltyProgramsCache = cache7.load;
var subscribeLoyaltyProgram = cache7.subscribe;

// apps/cashier/api/outlet/taxCategories.ts
var cache8 = createFileCache({ name: "taxcategories", field: "taxCategories" });
var loadCachedTaxCategories = cache8.load;
var saveCachedTaxCategories = cache8.save;
var clearTaxCategoriesCache = cache8.clear;

// apps/cashier/api/payment/customPaymentMethods.ts
var cache9 = createScopedFileCache({
  name: "custom-payment-methods",
  field: "methods",
  scopeKey: "outletId",
  clearsUnseen: true
});
var getCachedCustomPaymentMethodsSync = cache9.peek;
var loadCachedCustomPaymentMethods = cache9.load;
var saveCachedCustomPaymentMethods = cache9.save;
var clearCustomPaymentMethodsCache = cache9.clear;
var subscribeCustomPaymentMethods = cache9.subscribe;

// apps/cashier/api/payment/paymentMethods.ts
var cache10 = createScopedFileCache({
  name: "payment-methods",
  field: "methods",
  scopeKey: "outletId"
});
var getCachedPaymentMethodsSync = cache10.peek;
var subscribePaymentMethods = cache10.subscribe;
var loadCachedPaymentMethods = cache10.load;
var saveCachedPaymentMethods = cache10.save;
var clearPaymentMethodsCache = cache10.clear;

// apps/cashier/api/payment/paymentMethodsCatalog.ts
var cache11 = createFileCache({ name: "payment-methods-catalog", field: "catalog" });
var getCachedPaymentMethodsCatalogSync = cache11.peek;
var loadCachedPaymentMethodsCatalog = cache11.load;
var saveCachedPaymentMethodsCatalog = cache11.save;
var clearPaymentMethodsCatalogCache = cache11.clear;

// apps/cashier/api/promo/discountPresets.ts
var import_react8 = __toESM(require_react());
var cache12 = createFileCache({ name: "discount-presets", field: "presets" });
var hydrateDiscountPresetsCache = cache12.load;

// apps/cashier/api/promo/promotions.ts
var import_react9 = __toESM(require_react());
var cache13 = createFileCache({ name: "promotions", field: "promotions" });
var hydratePromotionsCache = cache13.load;

// apps/cashier/api/reports/reportCache.ts
var MONTH_MS = 31 * 864e5;
var groupOf = (key) => key.slice(0, key.indexOf(":"));
var reports = createKeyedCache({
  name: "reports",
  maxAgeMs: MONTH_MS,
  maxEntries: 12,
  // Whoever looks at two dozen days of one report still has the others.
  groupOf
});
var hydrateReportCache = reports.hydrate;

// apps/cashier/api/shift/cashDrawers.ts
var cache14 = createScopedFileCache({
  name: "cashdrawer-active",
  field: "drawer",
  scopeKey: "outletId",
  isPayload: (value) => typeof value === "object"
});
var getCachedActiveCashDrawer = cache14.peek;
var loadCachedActiveCashDrawer = cache14.load;
var saveCachedActiveCashDrawer = cache14.save;
var clearActiveCashDrawerCache = cache14.clear;

// apps/cashier/api/shift/cashOutSettings.ts
var cache15 = createScopedFileCache({
  name: "cash-out-settings",
  field: "settings",
  scopeKey: "outletId",
  isPayload: (value) => typeof value === "object" && value !== null
});
var getCachedCashOutSettings = cache15.peek;
var loadCachedCashOutSettings = cache15.load;
var subscribeCashOutSettings = cache15.subscribe;

// apps/cashier/api/shift/expenseCategories.ts
var cache16 = createFileCache({
  name: "expense-categories",
  field: "categories"
});
var getCachedExpenseCategories = cache16.peek;
var loadCachedExpenseCategories = cache16.load;
var subscribeExpenseCategories = cache16.subscribe;

// apps/cashier/api/stock/inventoryLevels.ts
var cache17 = createScopedFileCache({
  name: "stock-levels",
  field: "stock",
  scopeKey: "outletId",
  isPayload: (value) => Array.isArray(value?.levels),
  // A shop may count 20,000 goods. What a file lacks, the next start reads by its cursor.
  fileEveryMs: 10 * 6e4
});
var clearInventoryLevelsCache = cache17.clear;
var subscribeInventoryLevels = cache17.subscribe;

// apps/cashier/api/stock/stockBatches.ts
var cache18 = createScopedFileCache({
  name: "stock-batches-expiry",
  field: "rows",
  scopeKey: "outletId"
});
var getCachedExpiryRows = cache18.peek;
var subscribeExpiryRows = cache18.subscribe;
var loadCachedExpiryRows = cache18.load;
var saveCachedExpiryRows = cache18.save;
var clearStockBatchesCache = cache18.clear;

// apps/cashier/api/tables/areaOrder.ts
var cache19 = createScopedFileCache({
  name: "area-order",
  field: "order",
  scopeKey: "outletId",
  clearsUnseen: true
});
var peekAreaOrder = cache19.peek;
var loadCachedAreaOrder = cache19.load;
var subscribeAreaOrders = cache19.subscribe;
var before = Promise.resolve();

// packages/domain/src/floorplan/plan.ts
var TABLE_SHAPES = ["square", "rect", "round"];
var FIXTURE_KINDS = [
  "wall",
  "pillar",
  "plant",
  "door",
  "exit",
  "counter",
  "kitchen",
  "label",
  "stairs"
];
var ROOMS_MAX = 40;
var ROOM_NAME_MAX = 80;
var ROOM_SIDE_MIN = 6;
var ROOM_SIDE_MAX = 64;
var ITEMS_MAX = 400;
var ITEM_ID_MAX = 64;
var TEXT_MAX = 40;
var TABLE_ID_PATTERN = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;
var isWhole2 = (value, min, max) => Number.isInteger(value) && value >= min && value <= max;
var isShort = (value, max) => typeof value === "string" && [...value].length <= max;
function isPlanDoc(value) {
  const { v, rooms } = value ?? {};
  if (v !== 2 || typeof rooms !== "object" || rooms === null) return false;
  const entries = Object.entries(rooms);
  if (entries.length < 1 || entries.length > ROOMS_MAX) return false;
  const tableIds = /* @__PURE__ */ new Set();
  return entries.every(
    ([name, room]) => name !== "" && isShort(name, ROOM_NAME_MAX) && isRoom(room, tableIds)
  );
}
function isRoom(value, tableIds) {
  const { w, h, items } = value ?? {};
  if (!isWhole2(w, ROOM_SIDE_MIN, ROOM_SIDE_MAX) || !isWhole2(h, ROOM_SIDE_MIN, ROOM_SIDE_MAX)) return false;
  if (!Array.isArray(items) || items.length > ITEMS_MAX) return false;
  const ids = /* @__PURE__ */ new Set();
  return items.every((item) => {
    const { id, x, y, rot, kind, ...more } = item ?? {};
    if (typeof id !== "string" || id === "" || id.length > ITEM_ID_MAX || ids.has(id)) return false;
    ids.add(id);
    if (!isWhole2(more.w, 1, w) || !isWhole2(more.h, 1, h)) return false;
    if (!isWhole2(x, 0, w - more.w) || !isWhole2(y, 0, h - more.h) || rot !== 0 && rot !== 90) return false;
    if (kind !== "table") {
      const isKnown = FIXTURE_KINDS.some((known) => known === kind);
      return isKnown && (more.text === void 0 || isShort(more.text, TEXT_MAX));
    }
    const { tableId, shape } = more;
    if (typeof tableId !== "string" || !TABLE_ID_PATTERN.test(tableId)) return false;
    if (!TABLE_SHAPES.some((known) => known === shape) || tableIds.has(tableId.toLowerCase())) return false;
    tableIds.add(tableId.toLowerCase());
    return true;
  });
}

// apps/cashier/api/tables/floorPlans.ts
var isFloorPlan = (value) => {
  const { plan } = value ?? {};
  return plan === null || isPlanDoc(plan);
};
var cache20 = createScopedFileCache({
  name: "floor-plan",
  field: "floor_plan",
  scopeKey: "outletId",
  isPayload: isFloorPlan,
  clearsUnseen: true
});
var peekFloorPlan = cache20.peek;
var loadCachedFloorPlan = cache20.load;
var subscribeFloorPlans = cache20.subscribe;

// apps/cashier/api/team/staff.ts
var cache21 = createFileCache({ name: "staff-cache", field: "staff", maxAgeMs: 864e5 });
var getCachedStaff = cache21.peek;
var hydrateStaffCache = cache21.load;
var cacheStaff = cache21.save;
var clearStaffCache = cache21.clear;
var subscribeStaffCache = cache21.subscribe;
var staffCachedAt = cache21.savedAt;

// apps/cashier/api/team/team.ts
var cache22 = createFileCache({
  name: "team-cache",
  field: "team",
  isPayload: (value) => Array.isArray(value?.staff),
  maxAgeMs: 864e5
});
var getCachedTeam = cache22.peek;
var teamSavedAt = cache22.savedAt;
var hydrateTeamCache = cache22.load;
var cacheTeam = cache22.save;
var clearTeamCache = cache22.clear;

// apps/cashier/api/session/accountIdentifiersCache.ts
var cache23 = createFileCache({
  name: "account-identifiers",
  field: "data",
  isPayload: (value) => typeof value?.email === "string"
});
var saveCachedAccountIdentifiers = cache23.save;
var clearAccountIdentifiersCache = cache23.clear;

// apps/cashier/api/session/me.ts
var import_react10 = __toESM(require_react());
var cache24 = createFileCache({
  name: "me-access",
  field: "access",
  isPayload: (value) => Array.isArray(value?.tenants)
});
var hydrateMeAccess = cache24.load;
var clearCachedMeAccess = cache24.clear;
var getCachedMeAccess = () => cache24.peek() ?? null;
var pairedTenantOf = (access, tenantId) => access?.tenants.find(({ id }) => id === tenantId);

// apps/cashier/session/ownerLock.ts
var stores = [
  { get: getItemAsync, set: setItemAsync, delete: deleteItemAsync },
  { get: secureStore.get, set: secureStore.set, delete: secureStore.delete }
];

// apps/cashier/api/booking/paidBookings.ts
var bookings = createOpenPayments(PENDING_BOOKINGS_KEY, ({ clientEventId }) => clientEventId);
var useUncertainBookings = bookings.useAll;
var forgetPendingBooking = bookings.forget;
var forgetPendingBookingsOf = bookings.forgetBusiness;

// apps/cashier/session/staffSession.ts
var atTheTill = createStore(null, "device");
var getStaffSession = atTheTill.get;
var subscribeStaffSession = atTheTill.subscribe;
var inTurn4 = createTurns();

// apps/cashier/submit/stampCashier.ts
function stampCashier(body) {
  const person = getStaffSession();
  return person ? { ...body, cashier_user_id: person.staffId } : body;
}

// apps/cashier/submit/openTabBody.ts
var buildOpenTabBody = (cart2, outlet, lines) => stampCashier({
  client_event_id: newClientEventId(),
  outlet_id: outlet.id,
  vertical: outlet.vertical,
  ...guestFields(cart2),
  lines,
  ...isReduced(cart2) && { reductions: reductionsOf(cart2).reductions }
});
var isReduced = ({ discount, promotions }) => discount !== null || promotions.length > 0;

// apps/cashier/submit/partialPayBill.ts
var partialPayBill = (totals, { discount, order }) => ({
  ...promoWireFields(totals, order),
  bill_total_minor: totals.totalRounded,
  bill_breakdown: {
    ...billFigures(totals),
    manual_discount_gross: discount?.amount ?? 0,
    ...totals.promo && {
      promotions: totals.promo.applied.map(({ id, couponCode }) => ({
        promotion_id: id,
        ...couponCode && { coupon: true }
      }))
    },
    ...discount && {
      manual_discount_reason: discount.reason,
      manual_discount_preset_id: discount.presetId
    }
  }
});

// apps/cashier/cart/billPromotions.ts
var givenOf = ({ definition, couponCode, hasCoupon, isHeld }) => ({
  promotion: definition,
  couponSatisfied: isHeld || hasCoupon || couponCode !== void 0
});
function promoContext(cart2, outlet, more) {
  return {
    ...promoClock(outlet),
    ...more,
    isMember: cart2.customer !== null,
    outletId: outlet?.id ?? "",
    orderType: fulfillmentForOrderType(cart2.orderType) ?? ""
  };
}
function promotionsOfCart(cart2, outlet, context) {
  const { promotions: applied, order, payBy } = cart2;
  if (applied.length === 0) return null;
  const at = dateNow().toISOString();
  const given = applied.map(givenOf);
  const asked = given.filter((_, index) => !applied[index].isHeld);
  const ctx = promoContext(cart2, outlet, {
    at,
    online: true,
    paymentMethod: payBy ? decidingMethod(asked, payBy) : null
  });
  const lines = promoLines(order, context, at);
  return { ...promotionsOfBill(lines, given, ctx), applied, lines };
}

// packages/domain/src/money/leastGrams.ts
function leastGrams(bags, item) {
  const least = item?.min_charge_grams ?? 0;
  return item?.min_charge_scope === "bag" ? addAmounts(bags.map((grams) => Math.max(grams, least))) : least;
}

// packages/domain/src/money/perKgLine.ts
var WEIGHING_STEP_GRAMS = 100;
function perKgLine(pricePerKg, measuredGrams, minimumGrams) {
  const chargedGrams = Math.max(measuredGrams, minimumGrams);
  const doubled = pricePerKg * chargedGrams * 2 + 1e3;
  const valid = [pricePerKg, measuredGrams, minimumGrams, doubled].every(Number.isSafeInteger) && pricePerKg >= 0 && measuredGrams > 0 && measuredGrams % WEIGHING_STEP_GRAMS === 0 && minimumGrams >= 0;
  if (!valid) throw new Error("per_kg_invalid");
  return { chargedGrams, lineMinor: Math.floor(doubled / 2e3) };
}

// apps/cashier/order/weighedWork.ts
function weighedWork(rate, bags) {
  const measuredGrams = bags.reduce((sum2, grams) => sum2 + grams, 0);
  const { minChargeGrams: min_charge_grams, minScope: min_charge_scope } = rate;
  const least = leastGrams(bags, { min_charge_grams, min_charge_scope });
  const { chargedGrams, lineMinor } = perKgLine(rate.pricePerKg, measuredGrams, least);
  return {
    qty: 1,
    price: lineMinor,
    weighed: { ...rate, measuredGrams, chargedGrams, ...bags.length > 1 && { bags } }
  };
}

// apps/cashier/cart/serviceCart.ts
var noService = {
  servedBy: null,
  pickedOn: null,
  askedOnce: false,
  tipStaff: null,
  queue: null,
  bookingId: null,
  customerCleared: false,
  stampReward: null,
  dropOff: null,
  leftDropOff: null
};

// apps/cashier/cart/cart.ts
var noBill = {
  orderId: null,
  orderNumber: null,
  paidToDate: 0,
  paidAhead: null,
  qrisArrived: 0
};
var emptyCart = {
  ...noBill,
  ...noService,
  order: [],
  baseline: 0,
  orderType: "dinein",
  platform: null,
  platformOrder: NO_PLATFORM_ORDER,
  table: null,
  guests: 0,
  customer: null,
  customerName: "",
  delivery: EMPTY_DELIVERY,
  tip: 0,
  discount: null,
  promotions: [],
  ahead: null,
  sending: [],
  epoch: 0
};
var draftsOf = (cart2) => cart2.order.slice(cart2.baseline);

// packages/domain/src/money/cashRounding.ts
var OUTLET_ROUNDING_STEP = {
  none: 0,
  nearest_100: 100,
  nearest_500: 500
};
function roundByPolicy(amount, step, direction) {
  const over = step > 0 ? amount % step : 0;
  if (over === 0) return { rounded: amount, adjustment: 0 };
  const goesUp = direction === "up" || direction !== "down" && 2 * over >= step;
  const adjustment = goesUp ? step - over : -over;
  return { rounded: amount + adjustment, adjustment };
}
function roundToNearest(amount, strategy) {
  return roundByPolicy(amount, OUTLET_ROUNDING_STEP[strategy], "nearest");
}
function roundGrandTotal(amount, cashRounding, outletRounding) {
  if (outletRounding && outletRounding !== "none") return roundToNearest(amount, outletRounding).rounded;
  if (cashRounding) return roundByPolicy(amount, cashRounding.step, cashRounding.direction).rounded;
  return amount;
}

// packages/domain/src/preorder/momentRounding.ts
function roundMoment(amount, rounding) {
  const { outlet, cashStep, cashDirection } = rounding;
  return roundGrandTotal(amount, { step: cashStep, direction: cashDirection }, outlet);
}

// packages/domain/src/preorder/preorderSplitError.ts
var PreorderSplitError = class extends Error {
  constructor(code) {
    super(code);
    this.code = code;
  }
  code;
  name = "PreorderSplitError";
};

// packages/domain/src/preorder/planHandover.ts
function planHandover(amounts, tendered, rounding) {
  const sum2 = addAmounts(amounts);
  const lastPaying = amounts.findLastIndex((amount) => amount > 0);
  const momentTotal = lastPaying < 0 ? sum2 : roundMoment(sum2, rounding);
  if (tendered !== null && tendered < momentTotal) throw new PreorderSplitError("tender_short");
  const momentRounding = momentTotal - sum2;
  const roundings = placeRounding(amounts, momentRounding);
  const parts = amounts.map((amount, index) => {
    const carried = roundings[index];
    return { amount: amount + carried, tendered: null, change: null, rounding: carried };
  });
  const payer = parts.findLast((part) => part.amount > 0) ?? parts[lastPaying] ?? parts.at(-1);
  if (tendered !== null && payer) {
    const before2 = parts.slice(0, parts.indexOf(payer));
    payer.tendered = tendered - addAmounts(before2.map((part) => part.amount));
    payer.change = payer.tendered - payer.amount;
  }
  return { parts, momentRounding, momentTotal };
}
function placeRounding(amounts, rounding) {
  const roundings = amounts.map(() => 0);
  const carrier = amounts.findLastIndex((amount) => amount > 0 && amount + rounding >= 0);
  if (carrier >= 0) {
    roundings[carrier] = rounding;
    return roundings;
  }
  let toCut = -rounding;
  for (let index = amounts.length - 1; toCut > 0 && index >= 0; index--) {
    const cut = Math.min(toCut, Math.max(amounts[index], 0));
    roundings[index] -= cut;
    toCut -= cut;
  }
  return roundings;
}

// apps/cashier/preorder/pickup/planPickup.ts
var UNROUNDED = { outlet: "none", cashStep: 0, cashDirection: "nearest" };
function roundingOf({ rounding_step, rounding_direction: direction }) {
  const cashDirection = direction === "up" || direction === "down" ? direction : "nearest";
  return { outlet: "none", cashStep: rounding_step, cashDirection };
}
var owed = (preorders) => preorders.map(({ balance_minor }) => Math.max(0, balance_minor));
function dueFor(preorders, isCash2) {
  const sum2 = addAmounts(owed(preorders));
  const [first] = preorders;
  return isCash2 && first ? roundMoment(sum2, roundingOf(first)) : sum2;
}
function planPickup(preorders, tender) {
  const { tendered_amount, change_amount: _, ...way } = tender;
  const isCash2 = tender.method === "cash";
  const rule = isCash2 ? roundingOf(preorders[0]) : UNROUNDED;
  const { parts } = planHandover(owed(preorders), isCash2 && tendered_amount || null, rule);
  return parts.map(({ amount, tendered, change: change3, rounding }) => ({
    payment: {
      ...amount > 0 ? way : { method: "cash" },
      amount,
      ...tendered !== null && amount > 0 && { tendered_amount: tendered, change_amount: change3 ?? 0 }
    },
    ...rounding !== 0 && { rounding_adjustment: rounding }
  }));
}

// packages/domain/src/titipan/cancelFee.ts
var share = (amount, bp) => amount <= 0 || bp <= 0 ? 0 : Math.floor((amount * bp + 5e3) / 1e4);
var compensationOf = ({ issues = [] }) => addAmounts(issues.map(({ compensation_minor }) => Math.max(0, compensation_minor)));
var roundingOf2 = ({
  rounding_direction: direction
}) => direction === "up" || direction === "down" ? direction : "nearest";
function feeCap(order) {
  const { cancel_fee_kind: kind, cancel_fee_value: value = 0, bill } = order;
  if (order.pindahan || !kind) return 0;
  const price = bill.subtotal + (order.prices_hold_tax ? share(bill.subtotal, order.ppn_bp) : 0);
  return Math.max(0, kind === "fixed" ? value : share(price, value));
}
var netFee = (order, wished) => Math.max(0, Math.min(wished, feeCap(order) - compensationOf(order)));
function feeGrossOf(order, fee) {
  if (fee <= 0) return 0;
  const taxed = order.prices_hold_tax ? extractInclusiveTax : applyExclusiveTax;
  const { base, total: withTax } = taxed(fee, order.ppn_bp, "half_up");
  const service = share(base, order.service_charge_bp);
  const ppnOnService = order.prices_hold_tax ? Math.max(0, share(fee, order.service_charge_bp) - service) : share(service, order.ppn_bp);
  const total = addAmounts([
    withTax,
    service,
    share(service, order.stacked_pb1_bp),
    order.ppn_on_service_charge === false ? 0 : ppnOnService
  ]);
  return roundByPolicy(total, order.rounding_step, roundingOf2(order)).rounded;
}
function cancelMoney(order, fee) {
  const paid = order.paid_minor;
  const feeGross = feeGrossOf(order, fee);
  return {
    paid,
    feeGross,
    feeTax: feeGross - fee,
    back: Math.max(0, paid - feeGross),
    due: Math.max(0, feeGross - paid)
  };
}

// packages/domain/src/preorder/cancelFee.ts
var PREORDER_FORFEIT_ROUNDING_SLACK = 999;
function visitCancelFees(kind, value, bases) {
  if (kind === "percent") return bases.map((base) => applyPercentBp(Math.max(base, 0), value, "half_up"));
  const charged = kind === "fixed" ? bases.findIndex((base) => base > 0) : -1;
  return bases.map((base, index) => index === charged ? Math.min(value, base) : 0);
}
function preorderCancelFeeBase(grandTotal, roundingAdjustment) {
  return Math.max(grandTotal - roundingAdjustment, 0);
}
function preorderForfeitCapStands(cap, base) {
  return cap > 0 && cap < base - PREORDER_FORFEIT_ROUNDING_SLACK;
}
function preorderCancelFeeCap(cap, base) {
  return preorderForfeitCapStands(cap, base) ? cap : 0;
}
function preorderCancelFee(kind, value, base, cap) {
  const [fee = 0] = visitCancelFees(kind, value, [base]);
  return Math.min(fee, preorderCancelFeeCap(cap, base));
}

// packages/domain/src/preorder/endingMoney.ts
var NOT_AVAILABLE = "not_available";
var feeBase = ({ bill, lines }) => bill ? preorderCancelFeeBase(bill.grand_total, bill.rounding_adjustment) : Math.max(0, addAmounts(lines.map(({ price_minor, line_subtotal }) => price_minor ?? line_subtotal)));
function visitCancelPreview(rows, reasons2, asked = []) {
  let isFeeTaken = rows.some(({ preorder }) => preorder?.visit_cancel_fee_taken === true);
  return rows.map((row, index) => {
    const { cancel_fee_kind: kind = "none", cancel_fee_value: value = 0, paid_minor } = row;
    const paid = Math.max(0, paid_minor);
    const isFree = reasons2[index] === NOT_AVAILABLE || Boolean(row.unavailable_at);
    const isSpent = kind === "fixed" && isFeeTaken;
    const rule = isFree || isSpent ? 0 : preorderCancelFee(kind, value, feeBase(row), row.dp_forfeit_cap_minor ?? 0);
    const maxFee = Math.max(0, rule);
    const typed = asked[index] ?? null;
    const tooHigh = !isFree && typed !== null && (typed < 0 || typed > Math.min(maxFee, paid));
    const wished = typed === null || isFree || tooHigh ? Math.min(maxFee, paid) : typed;
    const madeGood = row.bill?.compensation_total ?? 0;
    const fee = madeGood > 0 ? Math.min(wished, Math.max(0, maxFee - madeGood)) : wished;
    if (kind === "fixed" && fee > 0) isFeeTaken = true;
    return { fee, refund: Math.max(0, paid_minor - fee), maxFee, tooHigh };
  });
}
var cancelPreview = (of) => visitCancelPreview([of.row], [of.reasonCode], [of.asked])[0];
var forfeitKeeps = (paid, cap, total) => preorderForfeitCapStands(cap, total) ? Math.max(0, Math.min(paid, cap)) : 0;

// packages/domain/src/money/lookUp.ts
function lookUp(rows, id) {
  if (rows instanceof Map) return rows.get(id);
  return Object.hasOwn(rows, id) ? rows[id] : void 0;
}

// packages/domain/src/money/hiburan.ts
var HIBURAN_MAX_DEPTH = 8;
var NO_RATE = { bp: 0, set: false };
function resolveHiburan(categoryId, categories, rates) {
  let id = categoryId;
  for (let depth = 0; depth <= HIBURAN_MAX_DEPTH && id !== ""; depth += 1) {
    const category = lookUp(categories, id);
    if (!category || category.archived) break;
    const bp = lookUp(rates, id);
    if (bp !== void 0) return { bp: Math.max(bp, 0), set: true };
    id = category.parentId;
  }
  return NO_RATE;
}
var isHiburan = ({ bp, set }) => set || bp > 0;
function resolvePaketHiburan(own2, contents) {
  if (isHiburan(own2)) return { bp: Math.max(own2.bp, 0), set: true };
  const [first] = contents;
  const agreed = first && contents.every((rate) => isHiburan(rate) && rate.bp === first.bp);
  return agreed ? { bp: Math.max(first.bp, 0), set: true } : NO_RATE;
}
function hiburanLineCodes(line) {
  if (line.paketUse && line.paketAddOnMinor <= 0) return [];
  const taxedClass = line.revenueClass === "service" || line.revenueClass === "paket" || line.revenueClass === "goods" && line.includeGoods;
  const hiburan = taxedClass && isHiburan({ bp: line.hiburanBp, set: line.hiburanSet });
  const ppn = line.applyPpn && line.pkp && line.ppnBp > 0 && (!hiburan || line.ppnOnHiburanLines);
  const codes = [];
  if (ppn) codes.push({ code: "PPN", bp: line.ppnBp });
  if (hiburan && line.hiburanBp > 0) codes.push({ code: "PAJAK_HIBURAN", bp: line.hiburanBp });
  return codes;
}

// packages/domain/src/outlet/serviceFeatures.ts
var switchedOn = (module2) => (outlet) => moduleState(outlet, module2) === "on";
var titipanOn = switchedOn("titipan");
var bookingOn = switchedOn("booking");
var antrianOn = switchedOn("antrian");
var perKgOn = switchedOn("jual_per_kg");
var paketSesiOn = switchedOn("paket_sesi");
var memberOn = switchedOn("member_bulanan");
var kelasOn = switchedOn("jadwal_kelas");
var kartuStempelOn = switchedOn("kartu_stempel");
var poinMemberOn = switchedOn("poin_member");
var hiburanOn = switchedOn("pajak_hiburan");
var isWithinReach = (outlet, module2, open = outlet?.left_open?.[module2] ?? 0) => moduleState(outlet, module2) === "on" || open > 0;
var within2 = (module2) => (outlet, open) => isWithinReach(outlet, module2, open);
var titipanNavShown = within2("titipan");
var jadwalNavShown = within2("booking");
var kelasNavShown = within2("jadwal_kelas");
var checkinNavShown = within2("member_bulanan");
var paketUseShown = within2("paket_sesi");

// packages/domain/src/bill/ticketHiburan.ts
function activeHiburanConfig(outlet) {
  const config = outlet?.hiburan_config;
  return config && config.version > 0 && hiburanOn(outlet) ? config : null;
}
function ticketHiburan(outlet, categories) {
  const config = activeHiburanConfig(outlet);
  if (!config) return null;
  const known = [...categories()].map(({ id, parent_id, archived_at }) => [
    id,
    { parentId: parent_id ?? "", archived: Boolean(archived_at) }
  ]);
  return { config, categories: new Map(known) };
}
function rateOf({ config, categories }, { item, itemOf, open }) {
  const rateIn = (category = "") => resolveHiburan(category, categories, config.rates);
  const own2 = rateIn(item ? item.category_id : open?.category);
  return item?.paket ? resolvePaketHiburan(
    own2,
    item.paket.contents.map(({ item_id }) => rateIn(itemOf(item_id)?.category_id))
  ) : own2;
}
function hiburanRules(tax, work, rules = []) {
  const { config } = tax;
  const { item, open } = work;
  const revenueClass = item ? lineClassOf({ kind: "", ...item }) : open?.class ?? "service";
  if (revenueClass === "paket" && !config.on_paket_sale) return void 0;
  const rate = rateOf(tax, work);
  if (!rate.set) return void 0;
  const ppn = rules.find(({ tax_code }) => tax_code === "PPN");
  const codes = hiburanLineCodes({
    paketUse: false,
    paketAddOnMinor: 0,
    applyPpn: ppn !== void 0,
    pkp: true,
    ppnBp: Math.round((ppn?.rate ?? 0) * 1e4),
    hiburanSet: rate.set,
    hiburanBp: rate.bp,
    revenueClass,
    includeGoods: config.include_goods,
    ppnOnHiburanLines: config.ppn_on_hiburan_lines
  });
  const others = rules.filter(({ tax_code }) => tax_code !== "PPN" && tax_code !== "PB1");
  return [...others, ...codes.map(({ code, bp }) => ({ tax_code: code, rate: bp / 1e4 }))];
}

// packages/domain/src/bill/taxContext.ts
var tenantCashRounding = (tenant) => tenant?.cash_rounding_step ? { step: tenant.cash_rounding_step, direction: tenant.cash_rounding_direction ?? "nearest" } : void 0;
function makeTaxContext(itemsById, outlet, tenant, hiburan) {
  const rules = outletRules(outlet);
  const serviceBp = percentBp(outlet?.default_service_charge_pct);
  const itemOf = (line) => line.itemId ? itemsById?.get(line.itemId) : void 0;
  const rulesOf2 = (line) => {
    if (line.isOpenItem) return openItemRules(rules, line, outlet);
    if (!declaresTaxes(outlet)) return void 0;
    const item = itemOf(line);
    return item ? filterRulesByItemFlags(rules, item) : rules;
  };
  const entertains = (tax, line, found) => {
    const open = line.isOpenItem ? { category: line.openCategoryId, class: line.cls } : void 0;
    const work = { item: open ? void 0 : itemOf(line), itemOf: (id) => itemsById?.get(id), open };
    return hiburanRules(tax, work, found);
  };
  return {
    rulesForLine: (line) => {
      if (isTimeLine(line)) return fixedRule(line);
      const found = rulesOf2(line);
      return (hiburan && entertains(hiburan, line, found)) ?? found;
    },
    inclusiveForLine: (line) => {
      if (isTimeLine(line)) return line.timeTaxInclusive === true;
      if (line.isOpenItem) return line.openTaxInclusive === true;
      return itemOf(line)?.tax_inclusive ?? true;
    },
    ...serviceBp > 0 && {
      serviceChargeOpts: {
        rateBp: serviceBp,
        appliesToLine: (line) => {
          if (line.rentalFine) return false;
          if (isTimeLine(line)) return line.serviceOnTime === true;
          if (typeof line.kuotaPhBp === "number") return false;
          return itemOf(line)?.apply_service_charge ?? true;
        },
        fixedServiceForLine: (line) => isTimeLine(line) ? line.timeServiceMinor : void 0,
        ...percentOf(outlet?.ppn_rate) > 0 && ppnOnServiceChargeFor(outlet) && { ppnOnService: true },
        ...hiburan?.config.on_service_charge && { hiburanOnService: true }
      }
    },
    stackingMode: outlet?.tax_stacking_mode === "stacked" ? "stacked" : "parallel",
    cashRounding: tenantCashRounding(tenant),
    outletRounding: outlet?.rounding_strategy
  };
}
function outletRules(outlet) {
  const rates = [
    ["PPN", outlet?.ppn_rate],
    ["PB1", outlet?.pb1_rate],
    ["PPN_BM", outlet?.ppn_bm_rate]
  ];
  return rates.map(([tax_code, rate]) => ({ tax_code, rate: percentOf(rate) / 100 })).filter(({ rate }) => rate > 0);
}
var declaresTaxes = (outlet) => [outlet?.ppn_rate, outlet?.pb1_rate, outlet?.ppn_bm_rate].some((rate) => rate !== void 0);
var fixedRule = ({ taxCodeFixed, taxRateFixed }) => taxCodeFixed && taxRateFixed ? [{ tax_code: taxCodeFixed, rate: percentOf(taxRateFixed) / 100 }] : [];
function openItemRules(rules, line, outlet) {
  const isMeal = !isShopVertical(outlet?.vertical);
  const bears = {
    PPN: line.openApplyPpn ?? line.openTaxable ?? false,
    PB1: isMeal && (line.openApplyPb1 ?? line.openTaxable ?? false)
  };
  return rules.filter(({ tax_code }) => bears[tax_code]);
}
var filterRulesByItemFlags = (rules, item) => rules.filter(({ tax_code }) => {
  if (tax_code === "PPN") return item.apply_ppn !== false;
  if (tax_code === "PB1") return item.apply_pb1 !== false;
  return tax_code !== "PPN_BM" || item.apply_ppn_bm === true;
});

// apps/cashier/order/taxContext.ts
var taxContextForCart = (cart2, outlet, itemsById, tenant, categoriesById) => makeTaxContext(
  itemsById,
  outletForOrderType(outlet, pricingOrderType(cart2.orderType, cart2.platform)),
  cart2.platform ? void 0 : tenant,
  ticketHiburan(outlet, () => categoriesById?.values() ?? [])
);

// apps/cashier/till/split/splitLines.ts
function splitSourcesOf(bill, lines) {
  const known = new Map(lines.map((line) => [line.id, line]));
  return bill.lines.flatMap((source2) => {
    const line = known.get(source2.id || source2.local_id || source2.batch_id);
    const isPartOfOther = source2.parent_order_item_id !== null || source2.line_kind === "time_adjust";
    if (!line || source2.kitchen_state === "cancelled" || isPartOfOther) return [];
    return {
      orderItemId: source2.id,
      line,
      // The server hasn't named a line that waits in the queue.
      mode: source2.id ? isDivisible(line, source2.quantity) ? "units" : "whole" : "locked"
    };
  });
}
var isDivisible = (line, quantity) => Number.isInteger(Number(quantity)) && !line.qtyUnitLabel && !line.lineAddOn;

// apps/cashier/submit/restoreLiveCart.ts
function behindBill({ order, tip }, tab, locale) {
  const bill = cartOfTab(tab, locale, getCatalog().knownItemsById);
  const onBill = new Set(tab.lines.map(({ local_id }) => local_id));
  return {
    ...bill,
    order: [...bill.order ?? [], ...order.filter((line) => !onBill.has(localIdOf(line)))],
    tip: tip || bill.tip
  };
}

// apps/cashier/bills/followBill.ts
function followBill(cart2, bill, locale) {
  const now = behindBill({ ...cart2, order: draftsOf(cart2) }, bill, locale);
  const next = { ...cart2, ...now };
  if (cart2.platform) next.discount = now.discount ?? cart2.discount;
  return JSON.stringify(next) === JSON.stringify(cart2) ? cart2 : next;
}

// packages/domain/src/bill/cartTotals.ts
function computeCartTotals(lines, context, charges = {}) {
  const opened = lines.map((line) => {
    const gross = lineGross(line);
    const own2 = lineDiscountGross(line, gross);
    const fixed = isFixedCartLine(line);
    const promo = fixed ? 0 : clampDiscount(charges.promoDiscountById?.get(line.id) ?? 0, gross - own2);
    return { line, gross, afterOwn: gross - own2, open: gross - own2 - promo, fixed };
  });
  const weights = opened.map(({ open, fixed }) => fixed ? 0 : Math.max(0, open));
  const discountBase = weights.reduce((sum2, weight) => sum2 + weight, 0);
  const shares = largestRemainder(clampDiscount(charges.manualDiscount ?? 0, discountBase), weights);
  const priced = opened.map(({ line, gross, afterOwn, open, fixed }, at) => {
    const service = context.serviceChargeOpts;
    const rules = context.rulesForLine(line) ?? [];
    const inclusive = context.inclusiveForLine(line);
    const combined = inclusive ? rules.reduce((sum2, rule) => sum2 + rateBp(rule), 0) : 0;
    const net = (amount) => combined ? extractInclusiveTax(amount, combined, "half_up").base : amount;
    const base = open - shares[at];
    const fixedService = service?.fixedServiceForLine(line);
    const tax = lineTaxBreakdown({
      rules,
      grossLine: gross,
      lineBase: base,
      fixedService,
      appliesSC: service?.appliesToLine(line) ?? false,
      inclusive,
      ...isTimeLine(line) ? fixedTaxOf(line) : void 0
    });
    return {
      id: line.id,
      open,
      fixed,
      nets: { line: net(afterOwn), promo: net(open) },
      base,
      tax,
      fixedService,
      service: 0
    };
  });
  const serviceCharge = chargeService(priced, context);
  const menuSubtotal = opened.reduce((sum2, { afterOwn }) => sum2 + afterOwn, 0);
  return { ...addUp(priced, serviceCharge, discountBase, context, charges), menuSubtotal };
}
function fixedTaxOf(line) {
  return line.taxCodeFixed && typeof line.taxAmountFixed === "number" ? { fixedTax: { code: line.taxCodeFixed, amount: line.taxAmountFixed } } : void 0;
}
function chargeService(lines, context) {
  const options = context.serviceChargeOpts;
  if (!options) return 0;
  const bases = lines.map(
    ({ tax, fixedService }) => tax.appliesSC && fixedService === void 0 ? tax.netBase : 0
  );
  const charged = applyPercentBp(
    bases.reduce((sum2, base) => sum2 + base, 0),
    options.rateBp
  );
  const parts = largestRemainder(charged, bases);
  let total = 0;
  lines.forEach((line, at) => {
    line.service = line.fixedService ?? parts[at];
    total += line.service;
  });
  return total;
}
function addUp(lines, serviceCharge, discountBase, context, charges) {
  const included = /* @__PURE__ */ new Map();
  const added = /* @__PURE__ */ new Map();
  const sums = { subtotal: 0, net: 0, diskon: 0, manualDiscount: 0, lineDiscount: 0 };
  for (const { nets, tax } of lines) {
    sums.subtotal += tax.netPre;
    sums.net += tax.netBase;
    sums.lineDiscount += tax.netPre - nets.line;
    sums.diskon += nets.line - nets.promo;
    sums.manualDiscount += nets.promo - tax.netBase;
    addAll(tax.included ? included : added, tax.perCode);
  }
  addAll(added, taxOnService(lines, context));
  const byCode = new Map(included);
  addAll(byCode, added);
  const taxTotal = sumOf2(byCode);
  const taxAddedTotal = sumOf2(added);
  const tip = charges.tip ?? 0;
  const extra = Math.max(0, charges.extra ?? 0);
  const total = sums.net + taxTotal + serviceCharge + tip + extra;
  const totalRounded = roundGrandTotal(total, context.cashRounding, context.outletRounding);
  return {
    subtotal: sums.subtotal,
    diskon: sums.diskon,
    manualDiscount: sums.manualDiscount,
    lineDiscount: sums.lineDiscount,
    discount: sums.subtotal - sums.net,
    discountBase,
    taxTotal,
    taxByCode: byCode,
    taxIncludedByCode: included,
    taxAddedByCode: added,
    taxAddedTotal,
    taxOnTop: taxAddedTotal !== 0,
    serviceCharge,
    tip,
    extra,
    total,
    totalRounded,
    roundingStep: OUTLET_ROUNDING_STEP[context.outletRounding ?? "none"] || Math.max(0, context.cashRounding?.step ?? 0),
    lineNetById: new Map(lines.map(({ id, tax }) => [id, tax.netPre])),
    lineTaxBpById: new Map(lines.map(({ id, tax }) => [id, tax.pb1Bp + tax.ppnBp + tax.phBp])),
    lineTaxById: new Map(lines.map(({ id, tax }) => [id, sumOf2(tax.perCode)])),
    lineTaxesById: new Map(lines.map(({ id, tax }) => [id, tax.perCode])),
    lineDiscountById: new Map(lines.map(({ id, tax }) => [id, tax.netPre - tax.netBase]))
  };
}
function taxOnService(lines, context) {
  const bases = /* @__PURE__ */ new Map();
  const put2 = (code, bp, { service, tax }) => {
    if (!bp || !service) return;
    const isWithin = tax.included && tax.perCode.size === 1;
    const key = `${code} ${bp} ${isWithin}`;
    const known = bases.get(key) ?? { code, bp, isWithin, service: 0, prices: 0 };
    known.service += service;
    known.prices += tax.goodsLine;
    bases.set(key, known);
  };
  for (const line of lines) {
    const { tax, fixedService } = line;
    if (fixedService !== void 0) continue;
    const isStacked = context.stackingMode === "stacked";
    if (isStacked) put2("PB1", tax.pb1Bp, line);
    if (isStacked || context.serviceChargeOpts?.hiburanOnService) put2("PAJAK_HIBURAN", tax.phBp, line);
    if (context.serviceChargeOpts?.ppnOnService) put2("PPN", tax.ppnBp, line);
  }
  const serviceBp = context.serviceChargeOpts?.rateBp ?? 0;
  const taxes = /* @__PURE__ */ new Map();
  for (const { code, bp, isWithin, service, prices } of bases.values()) {
    const tax = isWithin ? Math.max(0, applyPercentBp(prices, serviceBp) - service) : applyPercentBp(service, bp);
    taxes.set(code, (taxes.get(code) ?? 0) + tax);
  }
  return taxes;
}
function addAll(into, amounts) {
  for (const [code, amount] of amounts) into.set(code, (into.get(code) ?? 0) + amount);
}
var sumOf2 = (amounts) => [...amounts.values()].reduce((sum2, amount) => sum2 + amount, 0);

// apps/cashier/cart/useTotals.ts
var import_react11 = __toESM(require_react());

// apps/cashier/cart/cartStore.ts
var cart = createStore(emptyCart, "device");
var getCart = cart.get;
var subscribeCart = cart.subscribe;
var waiting;
var shownCart = {
  ...cart,
  subscribe: (draw) => cart.subscribe(() => waiting ? waiting.draws.add(draw) : draw())
};
var shownLines = {
  ...cart,
  subscribe: (draw) => cart.subscribe(() => waiting && !waiting.isForLines ? waiting.draws.add(draw) : draw())
};

// apps/cashier/cart/useTotals.ts
var last2;
function totalsOf(cart2, outlet, items, tenant) {
  const { categoriesById } = getCatalog();
  const { order, orderType, platform, discount, tip, delivery, promotions, customer, payBy } = cart2;
  const from = [
    ...[order, orderType, platform, discount, tip, delivery, outlet, items, tenant, categoriesById],
    ...[promotions, payBy, promotions.length > 0 && customer]
  ];
  if (last2?.from.every((value, at) => value === from[at])) return last2.totals;
  const totals = workOut(cart2, outlet, items, tenant);
  last2 = { from, totals };
  return totals;
}
function workOut(cart2, outlet, items, tenant) {
  const { order, orderType, discount, tip, delivery } = cart2;
  const context = taxContextForCart(cart2, outlet, items, tenant, getCatalog().categoriesById);
  const extra = deliveryFeeMinor(delivery, orderType === "delivery");
  const promo = promotionsOfCart(cart2, outlet, context);
  const charges = { tip, manualDiscount: discount?.amount, extra, promoDiscountById: promo?.byLine };
  return { ...computeCartTotals(order, context, charges), promo };
}
var tenantNow = () => pairedTenantOf(getCachedMeAccess(), getPairing()?.tenantId);
function getTotals(cart2 = getCart()) {
  return totalsOf(cart2, getTillOutlet(), getCatalog().knownItemsById, tenantNow());
}

// apps/cashier/till/split/guestCart.ts
var cartOfGuest = (bill, order, discount) => ({
  ...bill,
  order,
  baseline: order.length,
  paidToDate: 0,
  paidAhead: null,
  qrisArrived: 0,
  tip: 0,
  delivery: EMPTY_DELIVERY,
  discount: discount > 0 ? { ...bill.discount, reason: bill.discount?.reason ?? "", amount: discount } : null
});

// apps/cashier/till/split/pricePayment.ts
function pricePayment(cart2, bill, wanted, locale) {
  const { taken: taken3, left } = takeOff(bill, wanted, "guest");
  const lines = projectActiveTabLines({ lines: taken3 }, locale, getCatalog().knownItemsById);
  const discountTotal = addAmounts(taken3.map((line) => line.split_discount_share ?? 0));
  const totals = getTotals(cartOfGuest(cart2, lines, discountTotal));
  const rest = getTotals(followBill(cart2, left, locale));
  return {
    lines,
    discountTotal,
    totals: { ...totals, totalRounded: getTotals(cart2).totalRounded - rest.totalRounded }
  };
}

// apps/cashier/till/split/splitPick.ts
var splitLinesOf = ({ picks }, lines) => lines.flatMap(({ orderItemId: order_item_id, mode }) => {
  const pick = picks[order_item_id];
  if (!pick) return [];
  if ("units" in pick) {
    return pick.units > 0 ? { order_item_id, units: mode === "whole" ? 0 : pick.units } : [];
  }
  const { parts, taken: taken3 } = pick.cut;
  return taken3 > 0 ? { order_item_id, units: 0, cut_parts: parts, parts: taken3 } : [];
});

// packages/domain/src/money/roundRefundCash.ts
function roundRefundCash(refund) {
  const { cashLeg, cashPaidLeft, priorRounding } = refund;
  if (cashLeg <= 0) return { handOver: 0, rounding: 0 };
  const isLastCash = cashLeg >= cashPaidLeft;
  const amount = isLastCash ? cashLeg + priorRounding : Math.min(roundedLeg(refund), cashPaidLeft + priorRounding);
  const handOver = Math.max(amount, 0);
  return { handOver, rounding: cashLeg - handOver };
}
function roundedLeg({ cashLeg, outletRounding, cashRounding }) {
  const rounded = roundGrandTotal(cashLeg, cashRounding, outletRounding);
  if (rounded > 0) return rounded;
  return OUTLET_ROUNDING_STEP[outletRounding ?? "none"] || Math.max(cashRounding?.step ?? 0, 0) || cashLeg;
}

// packages/domain/src/refund/planRefundTenders.ts
var NO_RAIL = /* @__PURE__ */ new Set(["tab", "stored_value", "loyalty_points", "stamp_card_reward"]);
function planRefundTenders(refund) {
  const payments = heldPayments(refund);
  const legs = [];
  let open = Math.max(0, refund.amount);
  const place = (kind, amount, paymentId, method) => {
    const placed = Math.min(Math.max(amount, 0), open);
    if (placed > 0) legs.push({ kind, paymentId, method, amount: placed });
    open -= placed;
    return placed;
  };
  const firstOf = (method) => payments.find((payment) => payment.method === method)?.id ?? "";
  place("bon", refund.bon, firstOf("tab"), "tab");
  for (const payment of payments) {
    const { id, method, held, returned: returned2 } = payment;
    payment.held -= place("aggregator_returned", Math.min(held, returned2), id, method);
  }
  place("saldo", refund.saldo, firstOf("stored_value"), "stored_value");
  place("stamp", refund.stamp ?? 0, firstOf("stamp_card_reward"), "stamp_card_reward");
  for (const { id, method, held } of payments.filter((payment) => payment.method === "loyalty_points")) {
    place("points", held, id, method);
  }
  const rails = payments.filter((payment) => !NO_RAIL.has(payment.method)).sort(inRailOrder);
  for (const { id, method, held } of rails) place("rail", held, id, method);
  if (open > 0) {
    const paymentId = refund.originalPaymentId;
    const method = restMethod(refund);
    const rail = legs.find(
      (leg) => leg.kind === "rail" && leg.paymentId === paymentId && leg.method === method
    );
    if (rail) rail.amount += open;
    else legs.push({ kind: "rail", paymentId, method, amount: open });
  }
  return legs;
}
function refundCashHandOver(plan) {
  const cash = plan.filter((leg) => leg.kind === "rail" && leg.method === "cash");
  return addAmounts(cash.map((leg) => leg.amount));
}
function heldPayments({ payments, paidOutByMethod }) {
  const paidOut = new Map(Object.entries(paidOutByMethod));
  paidOut.delete("stored_value");
  return payments.map((payment) => {
    const refundable = Math.max(payment.amount - payment.refunded, 0);
    const open = Math.max(paidOut.get(payment.method) ?? 0, 0);
    const taken3 = Math.min(refundable, open);
    paidOut.set(payment.method, open - taken3);
    return { ...payment, held: refundable - taken3 };
  });
}
function inRailOrder(a, b) {
  return Number(a.returned > 0) - Number(b.returned > 0) || Date.parse(a.processedAt) - Date.parse(b.processedAt) || Number(b.method === "cash") - Number(a.method === "cash") || compareText(a.method, b.method) || compareText(a.id, b.id);
}
function restMethod({ payments, originalPaymentId, debtSplit }) {
  const takesNoRest = (method) => method === "stored_value" || method === "stamp_card_reward" || debtSplit && method === "tab";
  const original = payments.find((payment) => payment.id === originalPaymentId)?.method || "cash";
  if (!takesNoRest(original)) return original;
  const [largest] = payments.filter((payment) => !takesNoRest(payment.method)).sort(
    (a, b) => b.amount - a.amount || Date.parse(a.processedAt) - Date.parse(b.processedAt) || compareText(a.id, b.id)
  );
  if (largest) return largest.method || "cash";
  return original === "stored_value" ? original : "cash";
}
function compareText(a, b) {
  return Number(a > b) - Number(a < b);
}

// packages/domain/src/refund/previewRefundTenders.ts
var refundCashRuleFor = (outlet, tenant) => ({
  outletRounding: outlet?.rounding_strategy,
  cashRounding: {
    step: tenant?.cash_rounding_step ?? 0,
    direction: tenant?.cash_rounding_direction ?? "nearest"
  }
});
function previewRefundTenders(order, amount) {
  const bon = Math.min(Math.max(amount, 0), Math.max(order.open_debt_amount, 0));
  const payments = [...order.payments].sort(
    (a, b) => Date.parse(a.processed_at) - Date.parse(b.processed_at) || (a.id < b.id ? -1 : 1)
  );
  return planRefundTenders({
    amount,
    bon,
    saldo: heldBy(order, "stored_value"),
    stamp: heldBy(order, "stamp_card_reward"),
    payments: payments.map(({ processed_at, returned_minor = 0, ...payment }) => ({
      ...payment,
      processedAt: processed_at,
      returned: returned_minor
    })),
    paidOutByMethod: {},
    originalPaymentId: (payments.findLast(({ returned_minor }) => !returned_minor) ?? payments.at(-1))?.id ?? "",
    debtSplit: true
  });
}
var previewRefundCash = (order, plan, rule) => roundRefundCash({
  cashLeg: refundCashHandOver(plan),
  cashPaidLeft: heldBy(order, "cash"),
  priorRounding: order.refund_cash_rounding_minor ?? 0,
  ...rule
});
var heldBy = ({ payments }, wanted) => addAmounts(
  payments.filter(({ method }) => method === wanted).map(({ amount, refunded }) => Math.max(0, amount - refunded))
);

// packages/domain/src/refund/planHandBack.ts
function planHandBack(ahead, amount, rule) {
  const legs = previewRefundTenders(ahead, amount);
  const plan = rule.asItCame ? legs : legs.map((leg) => isMoney(leg) ? inCash(leg) : leg);
  const cashPaidLeft = Number.MAX_SAFE_INTEGER;
  const cashLeg = addAmounts(plan.filter(isCash).map((leg) => leg.amount));
  return { plan, cash: roundRefundCash({ cashLeg, cashPaidLeft, priorRounding: 0, ...rule }) };
}
var isMoney = ({ kind, method }) => kind === "rail" && method !== "voucher";
var isCash = ({ kind, method }) => kind === "rail" && method === "cash";
var inCash = (leg) => ({ ...leg, kind: "rail", method: "cash" });

// packages/domain/src/money/refundLine.ts
function refundSlice(line) {
  const { lineNet, lineTax, lineService, lineQtyMicro, alreadyQtyMicro, refundQtyMicro } = line;
  const netLeft = Math.max(0, lineNet - line.priorNet);
  const taxLeft = Math.max(0, lineTax - line.priorTax);
  const serviceLeft = Math.max(0, lineService - line.priorService);
  if (lineQtyMicro <= 0 || refundQtyMicro <= 0) return { net: 0, tax: 0, service: 0, last: false };
  if (alreadyQtyMicro + refundQtyMicro >= lineQtyMicro) {
    return { net: netLeft, tax: taxLeft, service: serviceLeft, last: true };
  }
  const share3 = (amount) => amount > 0 ? mulDivFloor(amount, refundQtyMicro, lineQtyMicro) : 0;
  const tax = share3(lineTax);
  return {
    net: Math.min(share3(lineNet + lineTax) - tax, netLeft),
    tax: Math.min(tax, taxLeft),
    service: Math.min(share3(lineService), serviceLeft),
    last: false
  };
}

// packages/domain/src/refund/recountOffers.ts
var SUMS = ["net", "tax", "service"];
function recountOffers(offers, lines, back) {
  const slices = new Map(back.map((slice) => [slice.orderItemId, slice]));
  const counted = /* @__PURE__ */ new Set();
  let isRecounted = false;
  for (const offer of offers) {
    const members = offer.lines.flatMap(({ order_item_id: id, unit_price: unitPrice }) => {
      const line = lines.find(({ orderItemId }) => orderItemId === id);
      if (!line || counted.has(id)) return [];
      counted.add(id);
      const none = { orderItemId: id, quantity: 0, net: 0, tax: 0, service: 0 };
      return [{ line, unitPrice, slice: slices.get(id) ?? none }];
    });
    if (!members.some(({ slice }) => slice.quantity > 0)) continue;
    const worthOf = (quantityOf) => worth(offer, members, quantityOf);
    const sold = worthOf(({ line }) => line.soldQty);
    const kept3 = worthOf(({ line, slice }) => line.maxQty - slice.quantity);
    if (members.every(({ line }) => isRefundedPlainly(line)) && isInProportion(sold, kept3)) continue;
    const before2 = priceOf(worthOf(({ line }) => line.maxQty));
    const back2 = addAmounts(members.map(({ slice, unitPrice }) => slice.quantity * unitPrice));
    isRecounted ||= kept3.some(({ quantity }) => quantity > 0) && priceOf(kept3) + back2 > before2;
    for (const slice of recounted(members, sold, kept3)) slices.set(slice.orderItemId, slice);
  }
  const given = [...slices.values()].filter(
    ({ quantity, net, tax, service }) => quantity > 0 || net + tax + service > 0
  );
  return { lines: given, isRecounted };
}
var priceOf = (units) => addAmounts(units.map(({ price }) => price));
function worth(offer, members, quantityOf) {
  const units = members.map((member) => ({
    id: member.line.orderItemId,
    itemId: "",
    qty: Math.ceil(quantityOf(member)),
    unitPrice: member.unitPrice,
    weighed: false
  }));
  const rule = {
    buyQty: offer.buy_qty,
    getQty: offer.get_qty,
    getDiscountBp: offer.get_discount_bp,
    restricted: false,
    itemIds: [],
    select: offer.select
  };
  const off = new Map(computeBxgyTakes(rule, units).takes.map(({ lineId, value }) => [lineId, value]));
  return units.map(
    ({ id, qty, unitPrice }) => ({ quantity: qty, price: qty * unitPrice - (off.get(id) ?? 0) })
  );
}
var isInProportion = (sold, kept3) => sold.every(({ price, quantity }, at) => kept3[at].price * quantity === price * kept3[at].quantity);
function isRefundedPlainly({ soldQty, maxQty, paid, refunded }) {
  const back = soldQty - maxQty;
  return SUMS.every((sum2) => {
    const off = Math.abs(refunded[sum2] - paid[sum2] * back / soldQty);
    return maxQty === 0 ? off === 0 : off <= back;
  });
}
function recounted(members, sold, kept3) {
  const given = members.map(({ slice }) => ({ ...slice }));
  const owedBy = keptShares(members, sold, kept3);
  for (const sum2 of SUMS) {
    const owed2 = owedBy.map((share3) => share3[sum2]);
    const left = members.map(({ line }) => Math.max(0, line.paid[sum2] - line.refunded[sum2]));
    const due = Math.max(0, addAmounts(left) - addAmounts(owed2));
    const plain2 = members.map(({ slice }) => slice[sum2]);
    const parts = largestRemainder(Math.min(due, addAmounts(plain2)), plain2);
    let rest = due - addAmounts(parts);
    const chosenFirst = [...members.keys()].sort(
      (a, b) => Number(given[b].quantity > 0) - Number(given[a].quantity > 0)
    );
    for (const at of chosenFirst) {
      const more = Math.min(rest, left[at] - parts[at]);
      rest -= more;
      given[at][sum2] = parts[at] + more;
    }
  }
  return given;
}
function keptShares(members, sold, kept3) {
  const soldPrice = addAmounts(sold.map(({ price }) => price));
  const all = SUMS.map((sum2) => addAmounts(members.map(({ line }) => line.paid[sum2])));
  return members.map(({ line }, at) => {
    const [now, then] = [kept3[at].price, sold[at].price];
    const [paid, price] = then > 0 ? [SUMS.map((sum2) => line.paid[sum2]), then] : [all, soldPrice];
    const whole = price > 0 ? mulDivHalfUp(addAmounts(paid), now, price) : 0;
    const [net = 0, tax = 0, service = 0] = largestRemainder(whole, paid);
    return { net, tax, service };
  });
}

// packages/domain/src/refund/refundBillShares.ts
function refundBillShares(bill, lines) {
  const discounts = shareDiscount(bill.discount, lines);
  const nets = share2(
    bill.subtotal - bill.discount,
    lines.map(({ net }, at) => net - discounts[at])
  );
  const taxes = share2(
    bill.tax,
    lines.map(({ tax }) => tax),
    nets
  );
  const services = share2(
    bill.service,
    nets.map((net, at) => lines[at].noService ? 0 : net),
    nets
  );
  return lines.map((_, at) => ({
    net: nets[at],
    tax: taxes[at],
    service: services[at],
    discount: discounts[at]
  }));
}
function shareDiscount(discount, lines) {
  const own2 = lines.map((line) => Math.min(Math.max(line.discount, 0), Math.max(line.net, 0)));
  const known = own2.reduce((sum2, each2) => sum2 + each2, 0);
  if (known >= discount) return largestRemainder(discount, own2);
  const rest = largestRemainder(
    discount - known,
    lines.map(({ net }, at) => net - own2[at])
  );
  return own2.map((each2, at) => each2 + rest[at]);
}
function share2(total, ...choices) {
  const weights = choices.find((each2) => each2.some((weight) => weight > 0)) ?? choices[0];
  return largestRemainder(total, weights);
}

// packages/domain/src/refund/refundPreview.ts
function buildRefundableLines(order, refunds) {
  const sold = withTimeDiscounts(order.lines.filter(({ cancelled }) => !cancelled)).filter(
    (line) => line.line_subtotal > 0 || line.uses_session
  );
  const shares = paidShares(order, sold);
  const earlier = refunds.flatMap(({ lines }) => lines);
  return sold.map(({ id, name, quantity, rental_minutes, uses_session }, at) => {
    const back = earlier.filter(({ order_item_id }) => order_item_id === id);
    const soldQty = rental_minutes || Number(quantity);
    const backMicros = back.reduce((sum2, line) => sum2 + micros(Number(line.quantity)), 0);
    return {
      orderItemId: id,
      name,
      soldQty,
      maxQty: Math.max(0, micros(soldQty) - backMicros) / MICROS_PER_UNIT,
      paid: shares[at],
      ...uses_session && { usesSession: true },
      refunded: {
        net: addAmounts(back.map(({ amount_minor }) => amount_minor)),
        tax: addAmounts(back.map(({ tax_refunded_minor }) => tax_refunded_minor)),
        service: addAmounts(back.map(({ service_refunded_minor }) => service_refunded_minor))
      }
    };
  });
}
function paidShares(order, sold) {
  const isTime = ({ line_kind }) => line_kind === "time";
  const ofTime = sold.filter(isTime).map(
    ({ line_subtotal: net, line_tax_total: tax, time_service_minor: service = 0 }) => ({
      net,
      tax,
      service,
      discount: 0
    })
  );
  const without = (sum2, of) => sum2 - addAmounts(ofTime.map((time) => time[of]));
  const ofGoods = refundBillShares(
    {
      subtotal: without(order.subtotal, "net"),
      discount: order.discount_total,
      tax: without(order.tax_total, "tax"),
      service: without(order.service_charge_total, "service")
    },
    sold.filter((line) => !isTime(line)).map((line) => ({
      net: line.line_subtotal,
      tax: line.line_tax_total,
      discount: line.line_discount_net_minor ?? 0,
      noService: line.no_service === true
    }))
  );
  return sold.map((line) => isTime(line) ? ofTime.shift() : ofGoods.shift());
}
function withTimeDiscounts(lines) {
  const off = lines.filter(({ line_kind }) => line_kind === "time_adjust");
  return off.reduce((rest, adjust) => {
    const { rental_session_id: session, line_subtotal, line_tax_total, time_service_minor = 0 } = adjust;
    const time = rest.find((line) => line.line_kind === "time" && line.rental_session_id === session);
    return rest.map(
      (line) => line === time ? {
        ...line,
        line_subtotal: line.line_subtotal + line_subtotal,
        line_tax_total: line.line_tax_total + line_tax_total,
        time_service_minor: (line.time_service_minor ?? 0) + time_service_minor
      } : line
    );
  }, lines);
}
function previewLineRefund(line, quantity) {
  const { orderItemId, soldQty, maxQty, paid, refunded } = line;
  const back = Math.min(quantity, maxQty);
  const { net, tax, service } = refundSlice({
    lineNet: paid.net,
    lineTax: paid.tax,
    lineService: paid.service,
    lineQtyMicro: micros(soldQty),
    alreadyQtyMicro: micros(soldQty) - micros(maxQty),
    refundQtyMicro: micros(back),
    priorNet: refunded.net,
    priorTax: refunded.tax,
    priorService: refunded.service
  });
  return { orderItemId, quantity: back, net, tax, service };
}
function computeRefundPreview(order, lines, quantities, { withTip = false } = {}) {
  const chosen = lines.filter(
    ({ orderItemId, maxQty }) => maxQty > 0 && (quantities.get(orderItemId) ?? 0) > 0
  );
  const { lines: back, isRecounted } = recountOffers(
    order.offers ?? [],
    lines,
    chosen.map((line) => previewLineRefund(line, quantities.get(line.orderItemId)))
  );
  const isLast = refundBringsEveryLineBack(lines, quantities);
  const rounding = isLast ? order.rounding_adjustment : 0;
  const tip = withTip && isLast ? order.tip_amount : 0;
  const sum2 = addAmounts(back.map(({ net, tax, service }) => net + tax + service)) + rounding + tip;
  const held = addAmounts(order.payments.map(({ amount, refunded }) => amount - refunded));
  return {
    total: Math.min(Math.max(0, sum2), Math.max(0, held)),
    tax: addAmounts(back.map((line) => line.tax)),
    rounding,
    tip,
    lines: back,
    isRecounted,
    isDiscounted: chosen.some(({ paid }) => paid.discount > 0),
    returnsSession: chosen.some(({ usesSession }) => usesSession)
  };
}
var refundPickable = ({ lines, total, isDiscounted, returnsSession }) => lines.length > 0 && (total > 0 || isDiscounted || returnsSession);
function refundBringsEveryLineBack(lines, quantities) {
  const left = lines.filter(({ maxQty }) => maxQty > 0);
  return left.length > 0 && left.every(({ orderItemId, maxQty }) => micros(quantities.get(orderItemId) ?? 0) >= micros(maxQty));
}
var micros = (quantity) => Math.round(quantity * MICROS_PER_UNIT);
// Annotate the CommonJS export names for ESM import in node:
0 && (module.exports = {
  billLines,
  buildClosePayBody,
  buildOpenTabBody,
  buildRefundableLines,
  buildSaleBody,
  cancelMoney,
  cancelPreview,
  computeCartTotals,
  computeRefundPreview,
  dueFor,
  emptyCart,
  forfeitKeeps,
  netFee,
  partialPayBill,
  planHandBack,
  planPickup,
  previewRefundCash,
  previewRefundTenders,
  pricePayment,
  projectActiveTabLines,
  promotionsOfCart,
  refundCashRuleFor,
  refundPickable,
  splitLinesOf,
  splitSourcesOf,
  storedTabManualDiscount,
  taxContextForCart,
  weighedWork,
  withGuestPaid
});
/*! Bundled license information:

react/cjs/react.production.js:
  (**
   * @license React
   * react.production.js
   *
   * Copyright (c) Meta Platforms, Inc. and affiliates.
   *
   * This source code is licensed under the MIT license found in the
   * LICENSE file in the root directory of this source tree.
   *)

react/cjs/react.development.js:
  (**
   * @license React
   * react.development.js
   *
   * Copyright (c) Meta Platforms, Inc. and affiliates.
   *
   * This source code is licensed under the MIT license found in the
   * LICENSE file in the root directory of this source tree.
   *)
*/
